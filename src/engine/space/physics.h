#pragma once
#include <array>
#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

#include "engine/space/collider.h"
#include "engine/space/ray.h"

namespace engine {

struct RayHit {
  Collider* collider;
  glm::vec3 point;
  float distance;
};

// All colliders that are on, by layer: colliders in layers that a ray doesn't ask for cost it nothing. Masks of layers
// are bits: 1 << node.layer.
class Physics {
 public:
  static constexpr float endless = std::numeric_limits<float>::infinity();
  static constexpr int ignoredLayer = 2;
  static constexpr uint32_t allLayers = ~0u, defaultLayers = ~(1u << ignoredLayer);

  std::optional<RayHit> nearest(const Ray& ray, float length = endless, uint32_t layers = defaultLayers);
  std::vector<RayHit> hits(const Ray& ray, float length = endless, uint32_t layers = defaultLayers);  // near to far

 private:
  friend class Collider;
  void add(Collider& collider);
  void remove(Collider& collider);
  void sortAgain();
  void closeGaps(int layer);
  template <class Visit>
  void each(uint32_t layers, Visit&& visit);

  std::array<std::vector<Collider*>, 32> byLayer_;  // null where one was removed …
  uint32_t withGaps_ = 0;                           // … from these layers since the last ray
  uint64_t sortedAt_ = 0;                           // a count of Layer::changes
};

void describe(Class<Physics> c);

}  // namespace engine
