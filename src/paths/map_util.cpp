/*
 * Converts between world points, grid cells and the map file's units, and looks for walkable
 * places near blocked ones. The conversions use the sizes in `MapConfig` and the walk tests use
 * the current `MapData`, so a map must have been made current before. The functions at the end
 * look up scenes in the config tables instead.
 */
#include "paths/map_util.h"

#include <fmt/format.h>

#include <algorithm>
#include <initializer_list>

#include "core/tables/config_manager.h"
#include "engine/to_int.h"
#include "paths/line_generator.h"
#include "paths/map_config.h"
#include "paths/map_data.h"
#include "paths/map_node_type.h"
#include "paths/math_util.h"
#include "records/things/player_data.h"

namespace client::MapUtil {

using MathUtil::getRotate;
using MathUtil::samePoint;
using MathUtil::unitVector;

namespace {
glm::vec2 cellSize() { return {the<MapConfig>().cellWidth, the<MapConfig>().cellHeight}; }
glm::vec2 mapSize() { return {the<MapConfig>().width, the<MapConfig>().height}; }
glm::vec2 fileSize() { return {the<MapConfig>().width2D, the<MapConfig>().height2D}; }

Json scene(int sceneId) { return the<ConfigManager>().getMiniJson("scene", true)[std::to_string(sceneId)]; }
}  // namespace

glm::ivec2 getCellPoint(glm::vec2 point) {
  const glm::vec2 cell = point / cellSize();
  return {toInt(cell.x), toInt(cell.y)};
}

// The middle of the cell: with cells 2 units wide, cell 3 gives 3 * 2 + 1 = 7.
glm::vec2 getPixelPoint(glm::ivec2 cell) { return cellSize() * glm::vec2(cell) + cellSize() * 0.5f; }

glm::vec2 getCenterPixelPoint(glm::vec2 point) { return getPixelPoint(getCellPoint(point)); }

glm::vec2 get2DPixelPointBy3DPoint(glm::vec2 point) { return fileSize() / mapSize() * point; }

glm::vec2 get3DPointBy2DPixelPoint(glm::vec2 point) { return mapSize() / fileSize() * point; }

// Cells in row 0 and column 0 count as outside here, and so `isBlocked` is true for them, while
// `MapData::isWalk` goes by their flag.
int getPointValue(glm::ivec2 cell) { return cell.x < 1 || cell.y < 1 ? -1 : the<MapData>().getFlag(cell.x, cell.y); }

int getPointValueByPixePoint(glm::vec2 point) { return getPointValue(getCellPoint(point)); }

bool isBlocked(glm::vec2 point) { return !MapNodeType::isWalk(getPointValueByPixePoint(point)); }

// Tests both end cells too. A cell outside the grid stops the path like a wall.
bool CanWalkThePath(glm::vec2 from, glm::vec2 to) {
  LineGenerator line;
  line.start(getCellPoint(from), getCellPoint(to));
  while (line.hasNext()) {
    const glm::ivec2 cell = line.next();
    if (!the<MapData>().isWalk(cell.x, cell.y)) return false;
  }
  return true;
}

glm::ivec2 getNearest(glm::ivec2 from, glm::ivec2 to) {
  LineGenerator line;
  // Runs backwards from the target, so the first walkable cell is the one closest to it on the
  // line. If there is none, `from` is the answer, walkable or not.
  line.start(to, from);
  const MapData& map = the<MapData>();
  // A target far outside the map would otherwise cost a step for each cell on the way to the grid.
  line.clipTo({map.gridXNum, map.gridYNum});
  while (line.hasNext()) {
    const glm::ivec2 cell = line.next();
    if (map.isWalk(cell.x, cell.y)) return cell;
  }
  return from;
}

glm::vec2 getNearestPixPoint(glm::vec2 from, glm::vec2 to) {
  return getPixelPoint(getNearest(getCellPoint(from), getCellPoint(to)));
}

// Makes one step of 0.1 units towards `to`, or slides along what is in the way, or stays at
// `from`.
glm::vec2 getNearestPoint(glm::vec2 from, glm::vec2 to) {
  const glm::vec2 step = unitVector(to - from) * 0.1f;
  if (the<MapData>().isWalk(from + step)) return from + step;
  // Tries 0, 7, -7, 14, -14 and so on up to 49 and -49 degrees, so the smallest turn that works
  // wins.
  for (int turn = 0; turn <= 49; turn += 7) {
    for (int degrees : {turn, -turn}) {
      const glm::vec2 turned = getRotate(step, degrees);
      // Only one axis moves, which makes the slide: a step of (0.08, 0.06) is tried as (0.08, 0),
      // then as (0, 0.06).
      for (glm::vec2 aside : {glm::vec2(turned.x, 0), glm::vec2(0, turned.y)}) {
        // A step too short to leave the point must not turn the player along the wall either.
        if (the<MapData>().isWalk(from + aside)) return samePoint(from + aside, from) ? from : from + aside;
      }
    }
  }
  return from;
}

glm::vec2 getNearestWalkStartPoint(glm::vec2 point, glm::vec2 direction, int maxStep, float stepDist) {
  const glm::vec2 ahead = unitVector(direction) * stepDist;
  auto aside = [&](int degrees) { return getRotate(ahead, degrees); };
  glm::vec2 probe;
  // Leaves the point it found in `probe`, which is read only after a success.
  auto find = [&](std::initializer_list<glm::vec2> ways, int firstStep, int lastStep) {
    for (int steps = firstStep; steps <= lastStep; ++steps) {
      for (glm::vec2 way : ways) {
        probe = point + way * float(steps);
        if (the<MapData>().isWalk(probe)) return true;
      }
    }
    return false;
  };
  // The direction counts before the distance: a place four steps ahead wins over one a single step
  // aside. With a `maxStep` of 5 the searches go from 1 to 4, and step 5 is tried only at 45 and
  // 90 degrees. Straight back comes last.
  const int last = std::max(1, maxStep - 1);
  const bool found = find({ahead}, 1, last) || find({aside(45), aside(-45)}, 1, last) ||
                     find({aside(90), aside(-90)}, 1, last) || find({aside(135), aside(-135)}, 1, last) ||
                     find({aside(45), aside(-45), aside(90), aside(-90)}, maxStep, maxStep) || find({-ahead}, 1, last);
  return found ? getCenterPixelPoint(probe) : point;
}

// 0 stands for the scene where the player is.
bool isBaseScene(int sceneId) { return (sceneId != 0 ? sceneId : the<PlayerData>().sceneId()) < 20000; }

// 10203 belongs to 10200, while ids from 20000 on are their own parents.
int getParentScene(int sceneId) { return isBaseScene(sceneId) ? sceneId / 100 * 100 : sceneId; }

Json getNpcs(int sceneId) { return scene(sceneId)["npc"]; }

Json getEffects(int sceneId) {
  // A scene may name the entry whose effects it uses. Without a name its own id is the key.
  const std::string key = scene(sceneId)["scene_effect"].toText();
  return the<ConfigManager>().getMiniJson("scene_effect", true)[key.empty() ? std::to_string(sceneId) : key];
}

std::string getSceneMptPath(int sceneId, int index) {
  std::string name = scene(sceneId)["mpt"].toText();
  if (name.empty()) name = std::to_string(sceneId);
  // A negative index asks for the path without a number: "Mpt/10200" instead of "Mpt/10200_3".
  return index < 0 ? "Mpt/" + name : fmt::format("Mpt/{}_{}", name, index);
}

}  // namespace client::MapUtil
