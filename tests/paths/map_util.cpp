/*
 * Tests the geometry and lookups that movement on a map rests on. LineGenerator lists the cells
 * along a line, and MapUtil turns points into cells, looks for walkable ground and finds a scene's
 * data in the script texts. MapConfig fits the layout to the screen. Drawn maps have cells of 2 ×
 * 2 units here, so the centre of cell (2, 0) is (5, 1).
 */
#include "paths/map_util.h"

#include <fmt/format.h>

#include "core/global_var.h"
#include "engine/device/application.h"
#include "engine/scenes/scenes.h"
#include "paths/line_generator.h"
#include "paths/map_config.h"
#include "records/things/player_data.h"
#include "tests/paths/map_test.h"
#include "tests/script_texts.h"

using namespace client;

namespace {

// Both ends belong to the line. With a dist of 1.5 cells are left out, yet the end still comes
// after 4,0 as 5,0. A line from a cell to itself gives that cell once.
TEST(LineGenerator, WalksAllCellsOfALine) {
  struct Case {
    glm::vec2 from, to;
    float dist;
    const char* cells;
  };
  for (const auto& [from, to, dist, cells] : {Case{{0, 0}, {3, 1}, 1, "0,0 1,0 2,1 3,1 "},
                                              {{0, 0}, {1, 3}, 1, "0,0 0,1 1,2 1,3 "},
                                              {{5.9f, 2.9f}, {1, 0}, 1, "5,2 4,1 3,1 2,0 1,0 "},
                                              {{2, 2}, {2, 2}, 1, "2,2 "},
                                              {{0, 0}, {5, 0}, 1.5f, "0,0 2,0 4,0 5,0 "}}) {
    LineGenerator line;
    EXPECT_FALSE(line.hasNext());
    line.start(from, to);
    std::string walked;
    while (line.hasNext()) {
      const glm::ivec2 cell = line.next(dist);
      walked += fmt::format("{},{} ", cell.x, cell.y);
    }
    EXPECT_EQ(walked, cells);
  }
}

// Clipping may only leave out cells outside the grid of 7 × 5. The same line is walked with and
// without it, and the cells inside must agree in number and order.
TEST(LineGenerator, SkipsWhatLiesBeyondAGrid) {
  auto cellsInGrid = [](glm::vec2 from, glm::vec2 to, bool clip) {
    LineGenerator line;
    line.start(from, to);
    if (clip) line.clipTo({7, 5});
    std::string walked;
    for (int steps = 0; line.hasNext(); ++steps) {
      // A straight line crosses at most 7 cells of this grid, one for each column, so an eighth
      // means that clipping left cells outside.
      if (clip && steps == 7) return std::string("too many");
      const glm::ivec2 cell = line.next();
      if (cell.x >= 0 && cell.x < 7 && cell.y >= 0 && cell.y < 5) walked += fmt::format("{},{} ", cell.x, cell.y);
    }
    return walked;
  };
  const glm::vec2 ends[] = {{3, 2}, {6, 0}, {-20, -9}, {31, 14}, {-4, 40}, {9, -33}, {-13, 4}};
  for (glm::vec2 from : ends) {
    for (glm::vec2 to : ends) EXPECT_EQ(cellsInGrid(from, to, true), cellsInGrid(from, to, false));
  }
  // Unclipped, these lines would take billions of steps, so they are compared with fixed texts.
  // The second spans 4e9 cells, more than a 32-bit int can hold.
  EXPECT_EQ(cellsInGrid({2e9f, 1}, {5, 1}, true), "6,1 5,1 ");
  EXPECT_EQ(cellsInGrid({-2e9f, -2e9f}, {2e9f, 2e9f}, true), "0,0 1,1 2,2 3,3 4,4 ");
}

class MapUtilTest : public MapTest {};

TEST_F(MapUtilTest, KnowsCellsAndTheirFlags) {
  EXPECT_EQ(MapUtil::getPointValueByPixePoint({3, 3}), -1) << "no map yet";
  enter({"...", ".78", ".#."});
  EXPECT_EQ(MapUtil::getCellPoint({4.9f, -0.5f}), glm::ivec2(2, 0));
  EXPECT_EQ(MapUtil::getCenterPixelPoint({4.9f, 0.5f}), glm::vec2(5, 1));
  // Cell (2, 1) is drawn as 8, and digits in a picture become flags. The first row gives -1
  // although it lies on the map.
  EXPECT_EQ(MapUtil::getPointValueByPixePoint({5, 3}), 8);
  EXPECT_EQ(MapUtil::getPointValueByPixePoint({5, 1}), -1) << "the first row";
  EXPECT_EQ(MapUtil::getPointValueByPixePoint({7, 3}), -1) << "outside";
  EXPECT_EQ(MapUtil::get2DPixelPointBy3DPoint({3, 1}), glm::vec2(90, 30));
  EXPECT_FLOAT_EQ(MapUtil::get3DPointBy2DPixelPoint({90, 30}).x, 3);
}

TEST_F(MapUtilTest, FindsWalkableGroundNearby) {
  // The wall is column 3 in rows 1 to 3, which covers x from 6 to 8 and y from 2 to 8.
  enter({"......", "...#..", "...#..", "...#..", "......"});
  EXPECT_TRUE(MapUtil::CanWalkThePath({1, 1}, {11, 1}));
  EXPECT_FALSE(MapUtil::CanWalkThePath({1, 5}, {11, 5}));
  // Answers with the centre of the last free cell before the wall, while getNearestPoint below
  // goes in steps of 0.1.
  EXPECT_EQ(MapUtil::getNearestPixPoint({1, 5}, {7, 5}), glm::vec2(5, 5));
  EXPECT_EQ(MapUtil::getNearestPixPoint({7, 5}, {7, 3}), glm::vec2(7, 5)) << "no walkable cell: the first one";

  // Only 0.05 from the wall, so a step of 0.1 to the right would end inside it. A target that is
  // also higher leaves room to slide.
  const glm::vec2 byTheWall(5.95f, 5);
  EXPECT_EQ(MapUtil::getNearestPoint({5, 5}, {7, 5}), glm::vec2(5.1f, 5));
  EXPECT_GT(MapUtil::getNearestPoint(byTheWall, {7, 6}).y, 5.04f) << "slides along the wall";
  EXPECT_EQ(MapUtil::getNearestPoint(byTheWall, {7, 5}), byTheWall) << "straight into the wall";

  struct Case {
    glm::vec2 direction;
    int maxStep;
    glm::vec2 found;
  };
  const glm::vec2 inTheWall(7, 5);
  for (const auto& [direction, maxStep, found] : {Case{{1, 0}, 3, {9, 5}},
                                                  {{-1, 0}, 1, {5, 5}},
                                                  {{0, 1}, 3, {7, 9}},  // two steps ahead
                                                  {{0, 1}, 1, {5, 7}},  // turned by 45°
                                                  {{0, 0}, 3, inTheWall}}) {
    // Steps are 2 long, and all steps straight ahead come before any turn. Upwards, (7, 7) is
    // still wall and (7, 9) is free; with one step allowed the search has to turn and finds (5,
    // 7). Without a direction the start comes back.
    EXPECT_EQ(MapUtil::getNearestWalkStartPoint(inTheWall, direction, maxStep, 2), found);
  }

  // The one free cell spans (2, 4) to (4, 6). Two steps back from (7, 4) lead to (3, 4) on its
  // edge, and the answer is its centre.
  enter({"######", "######", "#.####", "######"});
  EXPECT_EQ(MapUtil::getNearestWalkStartPoint({7, 4}, {1, 0}, 3, 2), glm::vec2(3, 5)) << "behind, on the cell's edge";
}

TEST_F(MapUtilTest, LooksUpWhatBelongsToAScene) {
  setScriptTexts({{"scene", R"({"10101": {"mpt": "X", "npc": {"7": 1}, "scene_effect": "forest"}})"},
                  {"scene_effect", R"({"forest": {"a": 1}, "10102": {"b": 2}})"}});
  // -1 adds no suffix, but 0 does. A scene without an entry uses its own number as the name.
  EXPECT_EQ(MapUtil::getSceneMptPath(10101, -1), "Mpt/X");
  EXPECT_EQ(MapUtil::getSceneMptPath(10101, 2), "Mpt/X_2");
  EXPECT_EQ(MapUtil::getSceneMptPath(30201, 0), "Mpt/30201_0");
  EXPECT_EQ(MapUtil::getNpcs(10101).toJson(), R"({"7":1})");
  EXPECT_TRUE(MapUtil::getNpcs(10102).isNull());
  // Scene 10101 names its effects as forest, while 10102 has no scene entry and is looked up by
  // its number.
  EXPECT_EQ(MapUtil::getEffects(10101).toJson(), R"({"a":1})");
  EXPECT_EQ(MapUtil::getEffects(10102).toJson(), R"({"b":2})");

  EXPECT_EQ(MapUtil::getParentScene(10105), 10100);
  EXPECT_EQ(MapUtil::getParentScene(20105), 20105);
  the<PlayerData>().data = std::make_shared<RoleData>();
  the<PlayerData>().data->sceneId = 20105;
  EXPECT_FALSE(MapUtil::isBaseScene(0));
  EXPECT_TRUE(MapConfig::IsQuickFuben(2700));
  EXPECT_FALSE(MapConfig::IsQuickFuben(12700));
}

TEST_F(MapUtilTest, FitsTheLayoutToTheScreen) {
  MapConfig& config = the<MapConfig>();
  the<Application>().screenWidth = 2340;
  the<Application>().screenHeight = 1080;
  config.updateScreen();
  EXPECT_EQ(config.V_width, 1136) << "no screens yet";

  // Without any screens updateScreen leaves the width as it was, so one has to exist before the
  // layout follows the new size.
  the<Scenes>().make("MainUIRoot");
  config.updateScreen();
  EXPECT_EQ(the<GlobalVar>().scaleRatio, 1.6875f);
  // 1080 / 1.6875 is 640 and 2340 / 1.6875 is 1386.67, cut to 1386. On the squarer screen below
  // the scale is 1, so the height stays 852.
  EXPECT_EQ(config.V_width, 1386);
  EXPECT_TRUE(config.isNormalWin);

  the<Application>().screenWidth = 1136;
  the<Application>().screenHeight = 852;
  config.updateScreen();
  EXPECT_EQ(config.V_height, 852);
  EXPECT_FALSE(config.isNormalWin);
}

}  // namespace
