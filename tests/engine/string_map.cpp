#include "engine/texts/string_map.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {

// Whoever knows the hash of the standard library can fill one bucket with thousands of names.
TEST(StringMap, SpreadsNamesThatWereChosenToMeet) {
  constexpr size_t buckets = 1 << 12, count = 64;
  std::set<size_t> used;
  for (size_t i = 0, found = 0; found < count; ++i) {
    const std::string name = "ui/" + std::to_string(i);
    if (std::hash<std::string>()(name) % buckets != 0) continue;
    used.insert(StringMap<int>().hash_function()(name) % buckets);
    ++found;
  }
  EXPECT_GT(used.size(), count / 2);
}

TEST(StringMap, FindsTextsOfAnyLength) {
  StringMap<size_t> map;
  const std::string text = "ui/prefab/a window with a long name";
  for (size_t length = 0; length <= text.size(); ++length) map[text.substr(0, length)] = length;
  for (size_t length = 0; length <= text.size(); ++length) {
    EXPECT_EQ(map.find(std::string_view(text).substr(0, length))->second, length);
  }
}

}  // namespace
