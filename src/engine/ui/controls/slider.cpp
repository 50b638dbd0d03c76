#include "engine/ui/controls/slider.h"

#include "engine/classes/class.h"
#include "engine/classes/describe_event.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/values/value_forms.h"

namespace engine {

void Slider::onStart() {
  ProgressBar::onStart();
  auto listen = [this](Node& node) {
    auto& listener = EventListener::of(node);
    listener.press += Callback<void(Node*, bool)>(this, [this](Node*, bool down) {
      if (down) return follow();
      onDragFinished.call("The end of a slider's drag");
    });
    listener.drag += Callback<void(Node*, glm::vec2)>(this, [this](Node*, glm::vec2) { follow(); });
  };
  if (background) listen(background->node());
  if (foreground && (!background || &foreground->node() != &background->node())) listen(foreground->node());
  if (thumb) listen(*thumb);
}

void Slider::follow() {
  Widget* track = foreground ? foreground.get() : background.get();
  const Press* press = the<UiEvents>().current();
  Camera* camera = the<UiEvents>().camera();
  if (!track || !press || !camera || !enabled()) return;
  glm::vec2 point = track->node().toLocal(camera->screenToWorld({press->position, 0}));
  point = (point - track->lowerLeft()) / glm::vec2(track->width(), track->height());
  float place = isVertical() ? point.y : point.x;
  setValue(valueAt(isReversed() ? 1 - place : place));
}

void describe(Class<Slider> c) {
  c.base<ProgressBar>();
  describeEvent<&Slider::onDragFinished>(c, "onDragFinished");
}

}  // namespace engine
