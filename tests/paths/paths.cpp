#include <fmt/format.h>

#include <random>

#include "actors/own/move_util.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "paths/map_config.h"
#include "tests/paths/map_test.h"

using namespace client;

namespace {

using Path = std::vector<glm::vec2>;

std::string text(const Path& path) {
  std::string text;
  for (glm::vec2 point : path) text += fmt::format("{:.4g},{:.4g} ", point.x, point.y);
  return text;
}

class PathsTest : public MapTest {};

TEST_F(PathsTest, TurnAtTheCornersThatTheServerExpects) {
  struct Case {
    sample::MapPicture map;
    glm::vec2 from, to;
    const char* corners;
  };
  const sample::MapPicture field(4, "......"), house{"......", ".####.", ".#..#.", ".#..#.", "......"};
  for (const auto& [map, from, to, corners] :
       {Case{field, {1, 1}, {1.5f, 1.2f}, "1,1 1.5,1.2 "},
        {field, {1, 1}, {11, 7}, "1,1 4,2 11,7 "},            // no straight line, though nothing is in the way
        {field, {1, 1}, {11.9f, 7.9f}, "1,1 4,2 11.9,7.9 "},  // the last strip of the map
        {house, {1, 5}, {11, 5}, "1,5 2,2 10,2 11,5 "},
        {house, {1, 1}, {7, 7}, "1,1 2,8 4,8 7,7 "},
        {house, {1, 1}, {5, 3}, ""},                  // into the wall
        {{"..#..", "..#.."}, {1, 1}, {9, 1}, ""}}) {  // no way through
    enter(map);
    EXPECT_EQ(text(MoveUtil::getPath(from, to)), corners);
  }
}

// The server knows these ways: nothing that makes the search faster may change a corner.
TEST_F(PathsTest, KeepTheirCornersOnLargeMaps) {
  struct Case {
    sample::MapPicture map;
    size_t corners;
    int length;
  };
  for (const auto& [map, corners, length] :
       {Case{sample::openField(40), 1395, 12865}, {sample::rooms(40), 1448, 9506}, {sample::maze(41), 3473, 17882}}) {
    enter(map);
    std::mt19937 random(1);
    auto point = [&] { return glm::vec2{random() % 800 / 10.0f, random() % 800 / 10.0f}; };
    size_t found = 0;
    double walked = 0;
    for (int request = 0; request < 300; ++request) {
      const glm::vec2 from = point(), to = point();
      const Path path = MoveUtil::getPath(from, to);
      found += path.size();
      for (size_t i = 1; i < path.size(); ++i) walked += glm::distance(path[i - 1], path[i]);
    }
    EXPECT_EQ(found, corners);
    EXPECT_EQ(std::lround(walked), length);
  }
}

TEST_F(PathsTest, EndWhereTrianglesAreLinkedWrongly) {
  std::string file = sample::mapFile({".."});
  const auto lastCorners = file.begin() + 54 + 2 + 4 + 3 * 24;
  std::rotate(lastCorners, lastCorners + 8, lastCorners + 24);
  MapData::makeCurrent(MapData::read(file));
  EXPECT_EQ(text(MoveUtil::getPath({0.5f, 1.5f}, {3.5f, 0.5f})), "");
  EXPECT_TRUE(the<Log>().has("turns without end"));
}

TEST_F(PathsTest, StepFromCellToCellAndAvoidWhatIsBlocked) {
  EXPECT_EQ(text(MoveUtil::gotoPoint({3, 3}, {5, 3}, true, true)), "") << "no map yet";
  enter({"...#....", "...#....", "...#....", "...#...."});
  struct Case {
    const char* what;
    glm::vec2 from, to;
    const char* steps;
    bool isMoveBorder = false;
    bool isCheckNull = true;
  };
  for (const Case& walk : {
           Case{"already there", {3, 3}, {3, 3}, "3,3 "},
           {"one cell", {3, 3}, {5, 3}, "3,3 5,3 "},
           {"two cells and a half", {9, 5}, {14, 5}, "9,5 11,5 13,5 14,5 "},
           {"from a blocked cell", {7, 3}, {11, 3}, "7,3 9,3 11,3 "},
           {"to a blocked cell", {12, 3}, {7, 3}, "12,3 10,3 9,3 "},
           {"to a blocked cell close by", {8.5f, 3}, {7.5f, 3}, "8.5,3 8.4,3 ", true},
           {"straight into a wall", {8.05f, 3}, {7.5f, 3}, "8.05,3 ", true},
           {"no way", {5.9f, 3}, {13, 3}, "", false, false},
           {"no way, but one from a place close by", {5.9f, 3}, {13, 3}, "9,3 11,3 13,3 "},
       }) {
    EXPECT_EQ(text(MoveUtil::gotoPoint(walk.from, walk.to, true, walk.isCheckNull)), walk.steps) << walk.what;
    EXPECT_EQ(the<GlobalVar>().isMoveBorder, walk.isMoveBorder) << walk.what;
  }
}

TEST_F(PathsTest, HaveNoStepThatOnlyComesFromRounding) {
  const float cell = the<MapConfig>().cellWidth = 40 / 30.0f;
  for (int cells = 1; cells < 40; ++cells) {
    const Path path{{100.5f * cell, 10}, {(100.5f + float(cells)) * cell, 10}};
    EXPECT_EQ(MoveUtil::calcPath(path).size(), cells + 1);
  }
}

TEST(Steps, OfNoPointsAreNone) {
  Services services;
  EXPECT_TRUE(MoveUtil::calcPath({}).empty());
}

}  // namespace
