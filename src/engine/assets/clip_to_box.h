#pragma once
#include <algorithm>
#include <glm/vec3.hpp>

namespace engine {

// Narrows [enter, leave] to the t for which origin + way × t lies in a box. False when nothing is left.
inline bool clipToBox(glm::vec3 origin, glm::vec3 way, glm::vec3 low, glm::vec3 high, float& enter, float& leave) {
  for (int axis = 0; axis < 3; ++axis) {
    if (way[axis] == 0) {  // runs along these two sides: between them all the way, or never
      if (!(origin[axis] >= low[axis] && origin[axis] <= high[axis])) return false;
      continue;
    }
    float first = (low[axis] - origin[axis]) / way[axis], second = (high[axis] - origin[axis]) / way[axis];
    if (first != first || second != second) return false;  // no numbers
    enter = std::max(enter, std::min(first, second));
    leave = std::min(leave, std::max(first, second));
  }
  return enter <= leave;
}

}  // namespace engine
