#pragma once
#include <glm/mat4x3.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/space/ray.h"

namespace engine {

// A shape in the space of its node that rays and touches hit. A collider whose width or height is scaled to 0 is never
// hit; one without depth is flat, like the things of a user interface.
class Collider : public Component {
 public:
  bool isTrigger = false;

  std::optional<float> hitBy(const Ray& ray, float length) const;  // how far along the ray; 0 from inside
  int timesEnabled() const { return timesEnabled_; }

  void onEnable() override;
  void onDisable() override;

 protected:
  // The least t up to `limit` for which origin + way × t touches the shape, all in the node's space.
  virtual std::optional<float> hitInside(glm::vec3 origin, glm::vec3 way, float limit) const = 0;

 private:
  friend class Physics;
  struct Place {
    glm::vec3 position, angles, scale;
  };
  bool hasMoved() const;
  void findPlace() const;

  // Nodes don't tell when they move, and comparing places is much cheaper than working out the matrix.
  mutable std::vector<Place> places_;             // of the node and all above it when `fromWorld_` was worked out
  mutable std::optional<glm::mat4x3> fromWorld_;  // none: scaled to nothing
  int listedIn_ = 0;                              // the layer under which Physics lists this …
  size_t listedAt_ = 0;                           // … and the index in that layer's list
  int timesEnabled_ = 0;
};

void describe(Class<Collider> c);

}  // namespace engine
