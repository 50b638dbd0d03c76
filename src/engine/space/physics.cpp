#include "engine/space/physics.h"

#include <algorithm>
#include <bit>

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/space/space_forms.h"

namespace engine {

void Physics::add(Collider& collider) {
  collider.listedIn_ = collider.node().layer & 31;
  collider.listedAt_ = byLayer_[collider.listedIn_].size();
  byLayer_[collider.listedIn_].push_back(&collider);
}

void Physics::remove(Collider& collider) {
  byLayer_[collider.listedIn_][collider.listedAt_] = nullptr;
  withGaps_ |= 1u << collider.listedIn_;
}

void Physics::closeGaps(int layer) {
  auto& colliders = byLayer_[layer];
  std::erase(colliders, nullptr);
  for (size_t i = 0; i < colliders.size(); ++i) colliders[i]->listedAt_ = i;
  withGaps_ &= ~(1u << layer);
}

void Physics::sortAgain() {
  sortedAt_ = Layer::changes();
  std::vector<Collider*> moved;
  for (auto& colliders : byLayer_) {
    for (Collider* collider : colliders) {
      if (collider && (collider->node().layer & 31) != collider->listedIn_) moved.push_back(collider);
    }
  }
  for (Collider* collider : moved) {
    remove(*collider);
    add(*collider);
  }
}

template <class Visit>
void Physics::each(uint32_t layers, Visit&& visit) {
  if (sortedAt_ != Layer::changes()) sortAgain();
  for (; layers; layers &= layers - 1) {
    const int layer = std::countr_zero(layers);
    if (withGaps_ >> layer & 1) closeGaps(layer);
    for (Collider* collider : byLayer_[layer]) {
      if (!collider->ended()) visit(*collider);
    }
  }
}

std::optional<RayHit> Physics::nearest(const Ray& ray, float length, uint32_t layers) {
  Collider* first = nullptr;
  each(layers, [&](Collider& collider) {
    auto distance = collider.hitBy(ray, length);
    if (distance && (!first || *distance < length)) first = &collider, length = *distance;
  });
  if (!first) return {};
  return RayHit{first, ray.at(length), length};
}

std::vector<RayHit> Physics::hits(const Ray& ray, float length, uint32_t layers) {
  std::vector<RayHit> hits;
  each(layers, [&](Collider& collider) {
    if (auto distance = collider.hitBy(ray, length)) hits.push_back({&collider, ray.at(*distance), *distance});
  });
  std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
  return hits;
}

// ---- for scripts, whose masks may be negative

template <>
struct Conversion<RayHit> {
  static Value to(const RayHit& hit) {
    return Table{{"collider", hit.collider}, {"point", hit.point}, {"distance", hit.distance}};
  }
};

namespace {

template <auto cast>
Value castForScripts(Ray ray, std::optional<float> length, std::optional<int64_t> layers) {
  return (the<Physics>().*cast)(ray, length.value_or(Physics::endless),
                                uint32_t(layers.value_or(Physics::defaultLayers)));
}

}  // namespace

void describe(Class<Physics> c) {
  c.classMethod<&castForScripts<&Physics::nearest>>("nearest")
      .classMethod<&castForScripts<&Physics::hits>>("hits")
      .constant("allLayers", Physics::allLayers)
      .constant("defaultLayers", Physics::defaultLayers);
}

}  // namespace engine
