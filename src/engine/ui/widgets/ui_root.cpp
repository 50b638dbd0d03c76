#include "engine/ui/widgets/ui_root.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "engine/values/value_forms.h"

namespace engine {

int UiRoot::activeHeight() const {
  if (scaling == Scaling::fixedHeight) return std::max(manualHeight, 2);
  return std::max(std::min(std::max(the<Application>().screenHeight, minimumHeight), maximumHeight), 2);
}

glm::vec2 UiRoot::screenSize(const Node& node) {
  auto* root = node.getAbove<UiRoot>();
  int height = root ? root->activeHeight() : the<Application>().screenHeight;
  return {float(height) * Camera::aspect(), height};
}

float UiRoot::pixelSize(const Node& node) { return screenSize(node).y / float(the<Application>().screenHeight); }

void UiRoot::fit() { node().setScale(glm::vec3(2.0f / float(activeHeight()))); }

void describe(Class<UiRoot> c) {
  c.base<Component>()
      .field<&UiRoot::scaling>("scaling")
      .field<&UiRoot::manualWidth>("manualWidth")
      .field<&UiRoot::manualHeight>("manualHeight")
      .field<&UiRoot::minimumHeight>("minimumHeight")
      .field<&UiRoot::maximumHeight>("maximumHeight")
      .property<&UiRoot::activeHeight>("activeHeight")
      .enumeration<UiRoot::Scaling>("Scaling");
}

}  // namespace engine
