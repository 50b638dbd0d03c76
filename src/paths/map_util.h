#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "engine/values/json.h"

namespace client {

// Questions about the current map and about scenes. A point is (x, z) in world units, a cell (column, row) of the grid.
namespace MapUtil {

glm::ivec2 getCellPoint(glm::vec2 point);
glm::vec2 getPixelPoint(glm::ivec2 cell);             // its centre
glm::vec2 getCenterPixelPoint(glm::vec2 point);       // the centre of the point's cell
glm::vec2 get2DPixelPointBy3DPoint(glm::vec2 point);  // in the units of the map's file
glm::vec2 get3DPointBy2DPixelPoint(glm::vec2 point);  // and back

int getPointValue(glm::ivec2 cell);  // the cell's walk flag; -1 outside the map and in the first row and column
int getPointValueByPixePoint(glm::vec2 point);
bool isBlocked(glm::vec2 point);  // by the flag of its cell

bool CanWalkThePath(glm::vec2 from, glm::vec2 to);  // in a straight line
// The first walkable cell on the way back from `to` to `from`; `from` when there is none.
glm::ivec2 getNearest(glm::ivec2 from, glm::ivec2 to);
glm::vec2 getNearestPixPoint(glm::vec2 from, glm::vec2 to);  // the centre of that cell
// A short step toward `to`, or aside where a wall is in the way; `from` when all is blocked.
glm::vec2 getNearestPoint(glm::vec2 from, glm::vec2 to);
// The centre of a walkable cell near a point, looked for in steps of `stepDist`: ahead in the given direction first,
// then more and more aside, behind last. The point itself when all is blocked.
glm::vec2 getNearestWalkStartPoint(glm::vec2 point, glm::vec2 direction, int maxStep, float stepDist);

bool isBaseScene(int sceneId);    // 0 stands for the own player's scene
int getParentScene(int sceneId);  // a base scene's id with 00 at its end; other ids as they are
Json getNpcs(int sceneId);        // by id; null when there are none
Json getEffects(int sceneId);
std::string getSceneMptPath(int sceneId, int index);  // of the scene's map file; from index 0 on, of a variant

}  // namespace MapUtil
}  // namespace client
