/*
 * A box given by its center and full size in the space of its node, so it follows the node's
 * scale.
 */
#pragma once
#include "engine/space/collider.h"

namespace engine {

class BoxCollider : public Collider {
 public:
  glm::vec3 center{0};
  glm::vec3 size{1};

 private:
  std::optional<float> hitInside(glm::vec3 origin, glm::vec3 way, float limit) const override;
};

void describe(Class<BoxCollider> c);

}  // namespace engine
