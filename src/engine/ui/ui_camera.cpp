#include "engine/ui/ui_camera.h"

#include "engine/camera.h"
#include "engine/node.h"
#include "engine/services.h"
#include "engine/ui/ui_events.h"

namespace engine {

Camera* UiCamera::camera() const {
  auto* camera = node().get<Camera>();
  return camera && camera->running() ? camera : nullptr;
}

void UiCamera::onEnable() { the<UiEvents>().cameras_.push_back(this); }
void UiCamera::onDisable() { std::erase(the<UiEvents>().cameras_, this); }

}  // namespace engine
