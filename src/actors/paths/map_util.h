#pragma once
#include <glm/vec2.hpp>
#include <string>

namespace client {

// Questions about the current map. A point is (x, z) in world units, a cell (column, row) of the map's grid.
namespace MapUtil {

glm::ivec2 getCellPoint(glm::vec2 point);
glm::vec2 getPixelPoint(glm::ivec2 cell);         // its centre
glm::vec2 getCenterPixelPoint(glm::vec2 point);  // the centre of the point's cell
glm::vec2 get2DPixelPointBy3DPoint(glm::vec2 point);  // in the units of the map's file
glm::vec2 get3DPointBy2DPixelPoint(glm::vec2 point);

int getPointValue(glm::ivec2 cell);  // its walk flag; -1 outside the map and in the first column and row
int getPointValueByPixePoint(glm::vec2 point);

bool CanWalkThePath(glm::vec2 from, glm::vec2 to);  // straight
// The first cell on the way back from `to` to `from` on which one can walk, or else `from`.
glm::ivec2 getNearest(glm::ivec2 from, glm::ivec2 to);
glm::vec2 getNearestPixPoint(glm::vec2 from, glm::vec2 to);  // the centre of that cell
// A short step from one point toward another, or aside along a wall that is in the way. `from` itself where all is blocked.
glm::vec2 getNearestPoint(glm::vec2 from, glm::vec2 to);
// A place to walk on near a point that is blocked: tried in steps of `stepDist`, first in the given direction, then
// more and more aside, last behind. The point itself where all is blocked.
glm::vec2 getNearestWalkStartPoint(glm::vec2 point, glm::vec2 direction, int maxStep, float stepDist);

bool isBaseScene(int sceneId);  // 0: the own player's scene
int getParentScene(int sceneId);
std::string getSceneMptPath(int sceneId, int index);  // of its map file; a negative index: not a variant

}  // namespace MapUtil
}  // namespace client
