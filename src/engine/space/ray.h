#pragma once
#include <glm/vec3.hpp>

namespace engine {

struct Ray {
  glm::vec3 origin;
  glm::vec3 direction;  // of length 1
  glm::vec3 at(float distance) const { return origin + direction * distance; }
};

}  // namespace engine
