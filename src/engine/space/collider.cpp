/*
 * Tests rays against a shape in the shape's own space, so that subclasses needn't know about
 * nodes. The matrix from the world is cached along with the places of the node and all its
 * ancestors, and `hitBy` renews it when one of these differs. Only enabled colliders are
 * registered with Physics.
 */
#include "engine/space/collider.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/space/physics.h"
#include "engine/space/space_forms.h"

namespace engine {

std::optional<float> Collider::hitBy(const Ray& ray, float length) const {
  if (hasMoved()) findPlace();
  if (!fromWorld_) return {};
  const glm::mat4x3& m = *fromWorld_;
  // Directions leave out the offset `m[3]`. Their length isn't normalized again, so a distance
  // along the ray means the same in both spaces.
  auto turned = [&](glm::vec3 way) { return m[0] * way.x + m[1] * way.y + m[2] * way.z; };
  return hitInside(turned(ray.origin) + m[3], turned(ray.direction), length);
}

bool Collider::hasMoved() const {
  const Node* at = &node();
  for (const Place& place : places_) {
    if (!at || place.position != at->position() || place.angles != at->angles() || place.scale != at->scale())
      return true;
    at = at->parent();
  }
  // An ancestor beyond the saved ones means a new parent. The first call also ends here, with
  // nothing saved.
  return at;
}

void Collider::findPlace() const {
  constexpr float flat = 1e-4f;
  places_.clear();
  glm::mat4 matrix(1);
  bool vanished = false;
  for (const Node* at = &node(); at; at = at->parent()) {
    places_.push_back({at->position(), at->angles(), at->scale()});
    glm::vec3 scale = at->scale();
    vanished |= scale.x == 0 || scale.y == 0;
    // Goes on saving places, or `hasMoved` would report a change each time.
    if (vanished) continue;
    // Keeps a flat shape hittable without dividing by 0.
    if (scale.z == 0) scale.z = flat;
    glm::mat4 fromParent = glm::mat4_cast(glm::conjugate(at->rotation()));
    // Dividing each column by the whole scale undoes the scale after the rotation.
    for (int axis = 0; axis < 3; ++axis) fromParent[axis] /= glm::vec4(scale, 1);
    fromParent[3] = fromParent * glm::vec4(-at->position(), 1);
    // Appended on the right, so a world point passes the root first and this node last.
    matrix *= fromParent;
  }
  fromWorld_ = vanished ? std::nullopt : std::optional(glm::mat4x3(matrix));
}

void Collider::onEnable() {
  ++timesEnabled_;
  the<Physics>().add(*this);
}
void Collider::onDisable() { the<Physics>().remove(*this); }

void describe(Class<Collider> c) {
  c.base<Component>()
      .field<&Collider::isTrigger>("isTrigger")
      .method<[](const Collider& collider, Ray ray, std::optional<float> length) {
        return collider.hitBy(ray, length.value_or(Physics::endless));
      }>("hitBy");
}

}  // namespace engine
