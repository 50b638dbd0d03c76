/*
 * Checks how MapData reads a map file and what it refuses. A file has a head of 54 bytes, one byte
 * for each cell, a triangle count of four bytes and the triangles. makeCurrent puts a map in force
 * and passes its sizes to MapConfig, which the tests read back. The last test damages files at
 * random and searches paths on those that are still accepted.
 */
#include "paths/map_data.h"

#include <functional>
#include <random>

#include "actors/own/move_util.h"
#include "engine/log.h"
#include "paths/map_config.h"
#include "tests/paths/map_test.h"

using namespace client;
using namespace std::string_literals;

namespace {

class MapDataTest : public MapTest {};

TEST_F(MapDataTest, ReadsSizesAndFlags) {
  // Cells of 60 × 30 pixels, 3 columns, 2 rows; no triangles.
  const std::string file =
      "\0\74\0\36\0\3\0\2\0\264\0\74\0\0"s + std::string(40, '\7') + "\5\4\310\10\0\5"s + "\0\0\0\0"s;
  MapData::makeCurrent(MapData::read(file));
  const MapData& map = the<MapData>();
  // Flags are unsigned bytes stored row by row, so 200 does not turn negative and -1 is free to
  // mean outside the grid.
  EXPECT_EQ(map.getFlag(2, 0), 200);
  EXPECT_EQ(map.getFlag(0, 1), 8);
  EXPECT_EQ(map.getFlag(3, 0), -1);
  EXPECT_EQ(map.getFlag(0, -1), -1);
  EXPECT_FALSE(map.isWalk(1, 0)) << "4 blocks";
  // Points are in world units of 30 pixels, so a cell is 2 wide and 1 high: (1.9, 0.9) lies in
  // cell (0, 0) and (3.9, 1.9) in cell (1, 1).
  EXPECT_TRUE(map.isWalk(glm::vec2(1.9f, 0.9f))) << "5 does not";
  EXPECT_FALSE(map.isWalk(glm::vec2(3.9f, 1.9f)));

  const MapConfig& config = the<MapConfig>();
  EXPECT_EQ(config.cellWidth, 2);
  EXPECT_EQ(config.cellHeight, 1);
  EXPECT_EQ(config.width, 6);
  EXPECT_EQ(config.height, 2);
  EXPECT_EQ(config.width2D, 180);
  EXPECT_EQ(config.height2D, 60);
}

TEST_F(MapDataTest, RefusesDamagedFiles) {
  const std::string file = sample::mapFile({"..", ".."});
  // The triangle count starts here, behind the head and the four cells of a 2 × 2 map. Its highest
  // byte comes first, so one changed byte makes it negative or huge.
  const size_t count = 54 + 4;
  const std::pair<const char*, std::function<void(std::string&)>> damages[] = {
      {"it ends within its head", [](auto& file) { file.resize(53); }},
      {"cells without size", [](auto& file) { file[3] = 0; }},
      {"a grid of negative size", [](auto& file) { file[4] = '\200'; }},
      {"it ends within its grid", [](auto& file) { file.resize(57); }},
      {"no triangle count", [&](auto& file) { file.resize(count + 3); }},
      {"a negative triangle count", [&](auto& file) { file[count] = '\200'; }},
      {"it ends within its triangles", [](auto& file) { file.pop_back(); }},
      {"it ends within its triangles", [&](auto& file) { file[count] = '\177'; }},
      {"no scale for its triangles", [](auto& file) { file[10] = file[11] = 0; }},
  };
  for (const auto& [fault, damage] : damages) {
    std::string damaged = file;
    damage(damaged);
    try {
      MapData::read(damaged);
      ADD_FAILURE() << "accepted: " << fault;
    } catch (const std::runtime_error& error) {
      // The text must match exactly, which shows that the intended check refused the file and not
      // another one.
      EXPECT_EQ(error.what(), "damaged map file: "s + fault);
    }
  }
}

TEST_F(MapDataTest, AGridAloneLeavesSizesAndTriangles) {
  enter({"..", ".."});
  // Keeps head and cells only; there is not even a triangle count left.
  std::string grid = sample::mapFile({"###"}).substr(0, 54 + 3);
  grid[8] = grid[9] = 0;  // only triangles need a scale
  MapData::makeCurrent(MapData::read(grid, false));
  EXPECT_EQ(the<MapData>().gridXNum, 3);
  // Still the width of the map entered first, 2 cells of 2 units. The path below also runs over
  // that map's triangles, though the new grid is all wall.
  EXPECT_EQ(the<MapConfig>().width, 4);
  EXPECT_EQ(MoveUtil::getPath({1, 1}, {3, 3}).size(), 2);
}

TEST_F(MapDataTest, SurvivesAnyDamage) {
  the<Log>().enabled = false;
  const std::string file = sample::mapFile(sample::rooms(10));
  std::mt19937 random(1);
  int accepted = 0;
  for (int round = 0; round < 3000; ++round) {
    std::string damaged = file;
    // Half of the rounds change only the first 60 bytes, which are the head and six cells.
    const size_t part = random() % 2 ? 60 : file.size();  // the head matters most
    for (int changes = 1 + int(random() % 8); changes > 0; --changes) damaged[random() % part] = char(random());
    if (random() % 8 == 0) damaged.resize(random() % file.size());
    try {
      MapData::makeCurrent(MapData::read(damaged));
    } catch (const std::runtime_error&) {
      // A refusal is a good outcome, but an exception of another type would fail the test.
      continue;
    }
    ++accepted;
    for (int request = 0; request < 3; ++request) {
      auto point = [&] { return glm::vec2(random() % 200, random() % 200) / 10.0f; };
      MoveUtil::gotoPoint(point(), point(), true, true);
    }
  }
  // Makes sure that enough damaged maps get as far as the path search.
  EXPECT_GT(accepted, 1000);
}

}  // namespace
