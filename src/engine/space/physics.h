#pragma once
#include <cstdint>
#include <limits>
#include <vector>

#include "engine/space/box_collider.h"
#include "engine/space/ray.h"

namespace engine {

struct RayHit {
  BoxCollider* collider;
  glm::vec3 point;
  float distance;
};

// All colliders that are on.
class Physics {
 public:
  static constexpr float endless = std::numeric_limits<float>::infinity();
  static constexpr uint32_t allLayers = ~0u;

  // What a ray hits, the nearest first. Layers are bits: 1 << node.layer.
  std::vector<RayHit> hits(const Ray& ray, float length = endless, uint32_t layers = allLayers) const;

 private:
  friend class BoxCollider;
  std::vector<BoxCollider*> colliders_;
};

}  // namespace engine
