#pragma once
#include <cstdint>

#include "engine/scenes/component.h"

namespace engine {

class Camera;

// On a camera's node: touches reach what that camera shows.
class UiCamera : public Component {
 public:
  uint32_t eventLayers = ~0u;  // as bits

  Camera* camera() const;  // none while it is off

  void onEnable() override;
  void onDisable() override;
};

void describe(Class<UiCamera> c);

}  // namespace engine
