#include "engine/ui/widgets/canvas.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/ui/widgets/raised.h"

namespace engine {

void Canvas::draw() {
  auto before = [](const Panel* a, const Panel* b) { return a->isDrawnBefore(*b); };
  if (!std::is_sorted(panels_.begin(), panels_.end(), before)) std::sort(panels_.begin(), panels_.end(), before);
  int next = Panel::firstRenderQueue;
  for (Panel* panel : panels_) {
    if (panel->ended()) continue;
    if (panel->widgetsChanged_) guarded("The layout of a panel", [&] { panel->arrange(); });
    if (panel->queue == Panel::Queue::automatic) panel->startingRenderQueue = next;
    int used = panel->queue == Panel::Queue::fixed ? 1 : int(panel->drawCalls_.size());
    if (!panel->drawCalls_.empty()) next = std::max(next, raised(panel->startingRenderQueue, used));
  }
}

}  // namespace engine
