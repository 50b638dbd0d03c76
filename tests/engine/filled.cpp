#include "engine/texts/filled.h"

#include <gtest/gtest.h>

TEST(Filled, ReplacesTheMarksThatHaveAValue) {
  const std::pair<const char*, const char*> cases[] = {
      {"{1}, {0} and {1}", "b, a{1} and b"},
      {"{2} {x} {} {0", "{2} {x} {} {0"},
      {"{{1}}{", "{b}{"},
  };
  for (auto [text, result] : cases) EXPECT_EQ(engine::filled(text, {"a{1}", "b"}), result);
}
