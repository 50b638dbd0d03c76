#include "engine/ui/touches/ui_camera.h"

#include "engine/classes/class.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/ui_root.h"
#include "engine/values/value_forms.h"

namespace engine {

Camera* UiCamera::camera() const {
  auto* camera = node().get<Camera>();
  return camera && camera->running() ? camera : nullptr;
}

bool UiCamera::reaches(const Node& other) const {
  constexpr int interfaceLayer = 5;
  return other.layer == interfaceLayer || other.layer == node().layer || other.getAbove<UiRoot>();
}

void UiCamera::onEnable() { the<UiEvents>().cameras_.push_back(this); }
void UiCamera::onDisable() { std::erase(the<UiEvents>().cameras_, this); }

void describe(Class<UiCamera> c) {
  c.base<Component>().field<&UiCamera::eventLayers>("eventLayers").property<&UiCamera::camera>("camera");
}

}  // namespace engine
