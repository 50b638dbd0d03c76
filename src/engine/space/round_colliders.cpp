#include "engine/space/round_colliders.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/classes/class.h"

namespace engine {
namespace {

// When origin + way × t first comes within a radius of (0, 0, 0).
std::optional<float> comesWithin(glm::vec3 origin, glm::vec3 way, float radius, float limit) {
  if (glm::length(origin) <= radius) return 0;
  float speed = glm::length(way), nearest = -glm::dot(origin, way) / (speed * speed);
  float miss = glm::length(origin + way * nearest);
  if (!(nearest >= 0 && miss <= radius)) return {};
  float t = nearest - std::sqrt(radius * radius - miss * miss) / speed;
  return t <= limit ? std::optional(t) : std::nullopt;
}

}  // namespace

std::optional<float> SphereCollider::hitInside(glm::vec3 origin, glm::vec3 way, float limit) const {
  return comesWithin(origin - center, way, radius, limit);
}

std::optional<float> CapsuleCollider::hitInside(glm::vec3 origin, glm::vec3 way, float limit) const {
  origin -= center;
  glm::vec3 along(axis == Axis::x, axis == Axis::y, axis == Axis::z), across = 1.0f - along;
  float halfTube = std::max(height / 2 - radius, 0.0f);
  auto first = comesWithin(origin * across, way * across, radius, limit);
  if (first && std::abs(glm::dot(origin + way * *first, along)) > halfTube) first.reset();
  for (float end : {-halfTube, halfTube}) {
    if (auto nearer = comesWithin(origin - along * end, way, radius, first.value_or(limit))) first = nearer;
  }
  return first;
}

void describe(Class<SphereCollider> c) {
  c.base<Collider>().field<&SphereCollider::center>("center").field<&SphereCollider::radius>("radius");
}

void describe(Class<CapsuleCollider> c) {
  c.base<Collider>()
      .field<&CapsuleCollider::center>("center")
      .field<&CapsuleCollider::radius>("radius")
      .field<&CapsuleCollider::height>("height")
      .field<&CapsuleCollider::axis>("axis")
      .enumeration<CapsuleCollider::Axis>("Axis");
}

}  // namespace engine
