#include "ui/drawing/particle_clip.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "engine/space/renderer.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/ui_root.h"

namespace client {

void Test::onStart() {
  if (fix) fitToScreen();
  SetParticleClip();
}

void Test::fitToScreen() {
  constexpr float designed = 1.775f;
  auto* root = node().getAbove<UiRoot>();
  if (root) {
    root->scaling = UiRoot::Scaling::flexible;
    root->minimumHeight = root->maximumHeight = 640;
  }
  Camera* camera = the<UiEvents>().camera();
  const float size = designed / Camera::aspect();
  if (camera && size > 1 && size < 2) camera->orthographicSize = size;
}

void Test::SetParticleClip() {
  auto* panel = node().getAbove<Panel>();
  Camera* camera = the<UiEvents>().camera();
  if (!panel || !camera) return;
  logInfo("{},{}", the<Application>().screenWidth, the<Application>().screenHeight);
  if (panel->clipping != Panel::Clipping::soft) return;
  glm::vec3 low = panel->worldCorners()[0], high = panel->worldCorners()[2];
  Node* parent = panel->node().parent();
  auto* outer = parent ? parent->get<Panel>() : nullptr;
  if (outer && outer->clipping == Panel::Clipping::soft) {
    low.y = std::min(low.y, outer->worldCorners()[0].y);
    high.y = std::max(high.y, outer->worldCorners()[2].y);
  }
  low = camera->worldToViewport(low) * 2.0f - 1.0f;
  high = camera->worldToViewport(high) * 2.0f - 1.0f;
  const glm::vec4 area(low.x * Camera::aspect(), low.y, high.x * Camera::aspect(), high.y);
  for (Renderer* renderer : node().getBelow<Renderer>()) {
    if (renderer->material()) renderer->material()->set("_ClipRange0", area);
  }
}

void describe(Class<Test> c) { c.base<Component>().field<&Test::fix>("fix"); }

}  // namespace client
