#pragma once
#include <glm/vec3.hpp>
#include <optional>

#include "engine/scenes/component.h"
#include "engine/space/ray.h"

namespace engine {

// A box around a node that touches and rays hit, in the node's space.
class BoxCollider : public Component {
 public:
  glm::vec3 center{0};
  glm::vec3 size{1};
  bool isTrigger = false;

  std::optional<float> hitBy(const Ray& ray) const;  // how far along the ray
  int timesEnabled() const { return timesEnabled_; }

  void onEnable() override;
  void onDisable() override;

 private:
  int timesEnabled_ = 0;
};

void describe(Class<BoxCollider> c);

}  // namespace engine
