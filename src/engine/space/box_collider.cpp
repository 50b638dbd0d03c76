/*
 * Answers Collider's ray test for a box, with the ray already in the node's own space.
 */
#include "engine/space/box_collider.h"

#include "engine/assets/clip_to_box.h"
#include "engine/classes/class.h"

namespace engine {

std::optional<float> BoxCollider::hitInside(glm::vec3 origin, glm::vec3 way, float limit) const {
  float enter = 0;
  // The defaults give a box from -0.5 to 0.5 on each axis.
  if (!clipToBox(origin, way, center - size * 0.5f, center + size * 0.5f, enter, limit)) return {};
  return enter;
}

void describe(Class<BoxCollider> c) {
  c.base<Collider>().field<&BoxCollider::center>("center").field<&BoxCollider::size>("size");
}

}  // namespace engine
