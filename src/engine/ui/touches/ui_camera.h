#pragma once
#include <cstdint>

#include "engine/scenes/component.h"

namespace engine {

class Camera;

// On a camera's node: touches reach what that camera shows.
class UiCamera : public Component {
 public:
  uint32_t eventLayers = ~0u;  // as bits

  Camera* camera() const;  // null while it is off
  // Whether a node is part of the user interface, by its layer or its place. The world's colliders take no touches.
  bool reaches(const Node& other) const;

  void onEnable() override;
  void onDisable() override;
};

void describe(Class<UiCamera> c);

}  // namespace engine
