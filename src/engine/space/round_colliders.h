#pragma once
#include "engine/space/collider.h"

namespace engine {

class SphereCollider : public Collider {
 public:
  glm::vec3 center{0};
  float radius = 0.5f;

 private:
  std::optional<float> hitInside(glm::vec3 origin, glm::vec3 way, float limit) const override;
};

// A tube with a half sphere at each end.
class CapsuleCollider : public Collider {
 public:
  enum class Axis { x, y, z };

  glm::vec3 center{0};
  float radius = 0.5f;
  float height = 2;  // with both ends
  Axis axis = Axis::y;

 private:
  std::optional<float> hitInside(glm::vec3 origin, glm::vec3 way, float limit) const override;
};

void describe(Class<SphereCollider> c);
void describe(Class<CapsuleCollider> c);

}  // namespace engine
