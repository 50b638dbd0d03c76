#include "engine/space/box_collider.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/space/physics.h"

namespace engine {

std::optional<float> BoxCollider::hitBy(const Ray& ray) const {
  glm::vec3 origin = node().toLocal(ray.origin);
  glm::vec3 way = node().toLocal(ray.at(1)) - origin;
  glm::vec3 low = center - size * 0.5f, high = center + size * 0.5f;
  float enter = 0, leave = Physics::endless;
  for (int axis = 0; axis < 3; ++axis) {
    if (way[axis] == 0) {  // runs along these two sides: between them all the way, or never
      if (origin[axis] < low[axis] || origin[axis] > high[axis]) return {};
      continue;
    }
    float first = (low[axis] - origin[axis]) / way[axis], second = (high[axis] - origin[axis]) / way[axis];
    enter = std::max(enter, std::min(first, second));
    leave = std::min(leave, std::max(first, second));
  }
  return enter <= leave ? std::optional(enter) : std::nullopt;
}

void BoxCollider::onEnable() {
  ++timesEnabled_;
  the<Physics>().colliders_.push_back(this);
}
void BoxCollider::onDisable() { std::erase(the<Physics>().colliders_, this); }

void describe(Class<BoxCollider> c) {
  c.base<Component>()
      .field<&BoxCollider::center>("center")
      .field<&BoxCollider::size>("size")
      .field<&BoxCollider::isTrigger>("isTrigger");
}

}  // namespace engine
