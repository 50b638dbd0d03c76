#include "engine/space/physics.h"

#include <algorithm>

#include "engine/scenes/node.h"

namespace engine {

std::vector<RayHit> Physics::hits(const Ray& ray, float length, uint32_t layers) const {
  std::vector<RayHit> hits;
  for (BoxCollider* collider : colliders_) {
    if (collider->ended() || !(layers >> (collider->node().layer & 31) & 1)) continue;
    auto distance = collider->hitBy(ray);
    if (distance && *distance <= length) hits.push_back({collider, ray.at(*distance), *distance});
  }
  std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
  return hits;
}

}  // namespace engine
