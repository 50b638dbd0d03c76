#include "engine/space/mesh_collider.h"

#include "engine/classes/class.h"

namespace engine {

std::optional<float> MeshCollider::hitInside(glm::vec3 origin, glm::vec3 way, float limit) const {
  return mesh ? mesh->hitBy(origin, way, limit) : std::nullopt;
}

void describe(Class<MeshCollider> c) { c.base<Collider>().field<&MeshCollider::mesh>("mesh"); }

}  // namespace engine
