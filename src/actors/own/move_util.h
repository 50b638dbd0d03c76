#pragma once
#include <glm/vec2.hpp>
#include <vector>

namespace client {

// Walk requests of the own player and of those who follow it. A path is a list of points (x, z), the start first; an
// empty list says that there is none.
namespace MoveUtil {

constexpr float ARRIVE_DISTANCE = 0.1f;

// The way from one point to another in steps of at most one grid cell. Mends a start or an end that is blocked.
// `isRole`: asked by the own player. `isCheckNull`: where there is no path, tries once more from a place close by.
std::vector<glm::vec2> gotoPoint(glm::vec2 stPoint, glm::vec2 etPoint, bool isRole, bool isCheckNull);
std::vector<glm::vec2> getPath(glm::vec2 startPoint, glm::vec2 endPoint);  // only its corners
std::vector<glm::vec2> calcPath(const std::vector<glm::vec2>& paths);      // cut into steps

bool canMove();   // whether the own player can move now
bool canSteer();  // the same for the stick, which scripted scenes hold too

}  // namespace MoveUtil
}  // namespace client
