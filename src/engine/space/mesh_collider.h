#pragma once
#include "engine/assets/mesh.h"
#include "engine/space/collider.h"

namespace engine {

// Triangles, hit from both sides. The ground is made of these.
class MeshCollider : public Collider {
 public:
  Ref<Mesh> mesh;

 private:
  std::optional<float> hitInside(glm::vec3 origin, glm::vec3 way, float limit) const override;
};

void describe(Class<MeshCollider> c);

}  // namespace engine
