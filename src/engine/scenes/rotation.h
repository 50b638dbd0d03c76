#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

namespace engine {

enum class Space { world, self };  // the axes along which a node is moved, or around which it is turned

// Angles are degrees. They turn around z first, then x, then y.
glm::quat rotationBy(const glm::vec3& degrees);
glm::vec3 anglesOf(const glm::quat& rotation);  // each from 0 to 360; the rotation may have any length

// Turns the z axis into a direction, with the y axis as near to `up` as it can be. No direction: no turn.
glm::quat rotationToward(glm::vec3 direction, glm::vec3 up = {0, 1, 0});

}  // namespace engine
