// All rooms end up in one program, so the linker accepts any dependency between them. This test doesn't.

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <string>
#include <vector>

#include "sample_folder.h"

namespace {

// From the ground up. A file may include its own floor and those below. It belongs to the longest name that its path
// begins with.
const std::vector<std::vector<std::string>> floors{
    {"engine/texts/"},
    {"engine/objects/"},
    {"engine/"},  // the files that stand right there: log, clock, random numbers
    {"engine/files/"},
    {"engine/values/"},
    {"engine/classes/"},
    {"engine/frame/"},
    {"engine/device/"},
    {"engine/urls/"},
    {"engine/script/"},
    {"engine/assets/"},
    {"engine/scenes/"},
    {"engine/packages/"},
    {"engine/space/"},
    {"engine/stage/"},
    {"engine/sound/"},
    {"engine/ui/widgets/"},
    {"engine/tween/"},
    {"engine/ui/touches/"},
    {"engine/ui/texts/"},
    {"engine/ui/motion/"},
    {"engine/ui/controls/"},
    {"engine/ui/lists/"},
    {"engine/loop/"},
    {"core/"},
    {"resources/"},
    {"net/proto/"},
    {"messages/"},
    {"net/"},
    {"records/"},
    {"paths/"},
    {"audio/", "ui/"},
    {"actors/", "world/", "combat/"},
    {"features/"},
    {"app/"},
    {"packing/"},
    {"program/"},
    {"client.h", "main.cpp", "pack.cpp"},
};

// -1 for a folder that has none yet.
int floorOf(const std::string& path) {
  int found = -1;
  std::string longest;
  for (size_t floor = 0; floor < floors.size(); ++floor) {
    for (auto& name : floors[floor]) {
      if (path.starts_with(name) && name.size() > longest.size()) found = int(floor), longest = name;
    }
  }
  return longest == "engine/" && std::ranges::count(path, '/') > 1 ? -1 : found;
}

// The codec and the messages need nothing else, and the network loads no assets.
bool mayInclude(const std::string& file, const std::string& header) {
  const bool isCodec = file.starts_with("net/proto/") || file.starts_with("messages/");
  if (isCodec && floorOf(header) < floorOf("net/proto/")) return false;
  if (file.starts_with("net/") && header.starts_with("resources/")) return false;
  return floorOf(header) >= 0 && floorOf(header) <= floorOf(file);
}

TEST(Rooms, NoIncludePointsUpward) {
  const auto sources = sampleFolder.parent_path() / "src";
  const std::string opening = "#include \"";
  int includes = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
    if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
    const std::string file = entry.path().lexically_relative(sources);
    ASSERT_GE(floorOf(file), 0) << file << " lies in a folder that has no floor in this test";
    std::ifstream text(entry.path());
    for (std::string line; std::getline(text, line);) {
      if (!line.starts_with(opening)) continue;
      const std::string header = line.substr(opening.size(), line.find('"', opening.size()) - opening.size());
      EXPECT_TRUE(mayInclude(file, header)) << file << " includes " << header;
      ++includes;
    }
  }
  EXPECT_GT(includes, 0);
}

}  // namespace
