#include "engine/ui/lists/center_on_child.h"

#include <glm/geometric.hpp>

#include "engine/classes/class.h"
#include "engine/classes/describe_event.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/ui/lists/scroll_view.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/spring_mover.h"
#include "engine/values/value_forms.h"

namespace engine {

void CenterOnChild::onEnable() {
  auto* view = node().getAbove<ScrollView>();
  if (!view) {
    logWarning("\"{}\" has no scroll view above it in which its children could be centred", node().name);
    return;
  }
  if (!std::exchange(listening_, true)) {
    view->onDragFinished += Callback<void()>(this, [this] {
      if (enabled()) recenter();
    });
  }
  recenter();
}

void CenterOnChild::recenter() {
  auto* view = node().getAbove<ScrollView>();
  if (!view || !view->panel()) return;
  glm::vec4 region = view->panel()->finalClipRegion();
  // Where the middle would be if the view went on for a while.
  glm::vec2 picked = glm::vec2(region) - view->momentum * (view->momentumAmount * 0.1f);
  view->momentum = {0, 0};
  std::vector<Node*> cells;
  for (auto& child : node().children()) {
    if (child->active()) cells.push_back(child.get());
  }
  auto distance = [&](Node* cell) {
    return glm::distance(glm::vec2(view->node().toLocal(cell->worldPosition())), picked);
  };
  auto nearest =
      std::min_element(cells.begin(), cells.end(), [&](Node* a, Node* b) { return distance(a) < distance(b); });
  if (nearest == cells.end()) return;
  const Press* press = the<UiEvents>().current();
  if (press && nextPageThreshold > 0 && *nearest == centered_.get()) {
    float way = view->movement.x != 0 ? press->total().x : -press->total().y;
    if (way > nextPageThreshold && nearest != cells.begin()) --nearest;
    if (way < -nextPageThreshold && nearest + 1 != cells.end()) ++nearest;
  }
  centerOn(**nearest);
}

void CenterOnChild::centerOn(Node& child) {
  auto* view = node().getAbove<ScrollView>();
  if (!view || !view->panel()) return;
  centered_ = &child;
  glm::vec2 way = glm::vec2(view->panel()->finalClipRegion()) - glm::vec2(view->node().toLocal(child.worldPosition()));
  auto& spring = SpringMover::begin(view->node(), view->node().position() + glm::vec3(view->allowed(way), 0), strength);
  spring.onFinished = Callback<void()>(this, [this] { onFinished.call("A centred child"); });
  onCenter.call("A child to be centred", &child);
}

void describe(Class<CenterOnChild> c) {
  c.base<Component>()
      .field<&CenterOnChild::strength>("strength")
      .field<&CenterOnChild::nextPageThreshold>("nextPageThreshold")
      .property<&CenterOnChild::centered>("centered")
      .method<&CenterOnChild::recenter>("recenter")
      .method<&CenterOnChild::centerOn>("centerOn");
  describeEvent<&CenterOnChild::onFinished>(c, "onFinished");
  describeEvent<&CenterOnChild::onCenter>(c, "onCenter");
}

}  // namespace engine
