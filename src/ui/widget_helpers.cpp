/*
 * Finds the panel drawn last in a node's window, adds click handlers to nodes, and offers both to
 * the scripts through `Util`.
 */
#include "ui/widget_helpers.h"

#include "core/scripts/ui_ref_root.h"
#include "core/util.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/widgets/panel.h"

namespace client {

Panel* topPanelOfWindow(const Node* node) {
  auto* window = UIRefRoot::ofWindow(node);
  if (!window) {
    // A null node is a quiet miss; only a real node outside a window is logged.
    if (node) logError("获取UIRefRoot失败:{}", node->name);
    return nullptr;
  }
  Panel* top = nullptr;
  for (Panel* panel : window->node().getBelow<Panel>()) {
    if (!top || top->isDrawnBefore(*panel)) top = panel;
  }
  return top;
}

void addClick(Node* node, Callback<void()> clicked) {
  // The handler joins those already on the node, and a null node is ignored.
  if (node) EventListener::of(*node).click += [clicked = std::move(clicked)](Node*) { clicked(); };
}

void describeWidgetHelpers(Class<Util> c) {
  c.classMethod<&topPanelOfWindow>("GetTopUIPanel").classMethod<&addClick>("AddClick");
}

}  // namespace client
