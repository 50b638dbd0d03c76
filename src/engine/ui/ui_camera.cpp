#include "engine/ui/ui_camera.h"

#include "engine/camera.h"
#include "engine/class.h"
#include "engine/node.h"
#include "engine/services.h"
#include "engine/ui/ui_events.h"
#include "engine/value_forms.h"

namespace engine {

Camera* UiCamera::camera() const {
  auto* camera = node().get<Camera>();
  return camera && camera->running() ? camera : nullptr;
}

void UiCamera::onEnable() { the<UiEvents>().cameras_.push_back(this); }
void UiCamera::onDisable() { std::erase(the<UiEvents>().cameras_, this); }

void describe(Class<UiCamera> c) {
  c.base<Component>().field<&UiCamera::eventLayers>("eventLayers").property<&UiCamera::camera>("camera");
}

}  // namespace engine
