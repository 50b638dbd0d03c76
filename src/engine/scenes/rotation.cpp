#include "engine/scenes/rotation.h"

#include <cmath>
#include <initializer_list>

namespace engine {

glm::quat rotationBy(const glm::vec3& degrees) {
  if (degrees == glm::vec3(0)) return {1, 0, 0, 0};
  glm::vec3 angles = glm::radians(degrees);
  return glm::angleAxis(angles.y, glm::vec3(0, 1, 0)) * glm::angleAxis(angles.x, glm::vec3(1, 0, 0)) *
         glm::angleAxis(angles.z, glm::vec3(0, 0, 1));
}

glm::vec3 anglesOf(const glm::quat& rotation) {
  glm::mat3 m = glm::mat3_cast(glm::normalize(rotation));  // columns first: m[2] is where the z axis points
  float sinX = glm::clamp(-m[2][1], -1.0f, 1.0f);
  glm::vec3 angles(std::asin(sinX), 0, 0);
  if (std::abs(sinX) < 0.99999f) {
    angles.y = std::atan2(m[2][0], m[2][2]);
    angles.z = std::atan2(m[0][1], m[1][1]);
  } else {  // looking straight up or down: y and z turn the same way, so y takes it all
    angles.y = std::atan2(-m[0][2], m[0][0]);
  }
  angles = glm::degrees(angles);
  for (int i = 0; i < 3; ++i) angles[i] = angles[i] < 0 ? angles[i] + 360 : angles[i];
  return angles;
}

glm::quat rotationToward(glm::vec3 direction, glm::vec3 up) {
  if (!(glm::length(direction) > 0)) return {1, 0, 0, 0};
  glm::vec3 forward = glm::normalize(direction), right = glm::cross(up, forward);
  for (glm::vec3 otherUp : {glm::vec3(0, 1, 0), glm::vec3(0, 0, -forward.y)}) {  // when it looks along `up`
    if (!(glm::length(right) > 1e-6f)) right = glm::cross(otherUp, forward);
  }
  right = glm::normalize(right);
  return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

}  // namespace engine
