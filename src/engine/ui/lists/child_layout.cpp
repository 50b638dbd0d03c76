#include "engine/ui/lists/child_layout.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/classes/describe_event.h"
#include "engine/scenes/node.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/spring_mover.h"
#include "engine/values/value_forms.h"

namespace engine {

std::vector<Node*> ChildLayout::childrenInOrder() const {
  std::vector<Node*> children;
  for (auto& child : node().children()) {
    if (child->active() || !skipInactive) children.push_back(child.get());
  }
  auto sort = [&](auto before) { std::stable_sort(children.begin(), children.end(), before); };
  if (sorting == Sorting::alphabetic) sort([](Node* a, Node* b) { return a->name < b->name; });
  if (sorting == Sorting::horizontal) sort([](Node* a, Node* b) { return a->position().x < b->position().x; });
  if (sorting == Sorting::vertical) sort([](Node* a, Node* b) { return a->position().y > b->position().y; });
  if (sorting != Sorting::custom || !compare) return children;
  // By hand: the scripts' comparison may be none that a library's sort survives.
  for (size_t i = 1; i < children.size(); ++i) {
    for (size_t at = i; at > 0 && compare(children[at], children[at - 1]) < 0; --at) {
      std::swap(children[at], children[at - 1]);
    }
  }
  return children;
}

void ChildLayout::reposition() {
  later_ = false;
  arrange(childrenInOrder());
  auto* panel = keepInside ? node().getAbove<Panel>() : nullptr;
  if (panel) panel->keepInside(node(), true);
  onReposition.call("The end of a layout");
}

void ChildLayout::moveTo(Node& child, float x, float y) const {
  glm::vec3 place(x, y, child.position().z);
  if (animate && child.activeInHierarchy()) {
    SpringMover::begin(child, place, 15);
  } else {
    SpringMover::stop(child);
    child.setPosition(place);
  }
}

void ChildLayout::onStart() {
  bool animated = std::exchange(animate, false);  // the first time they are there at once
  reposition();
  animate = animated;
}

void ChildLayout::onFrame() {
  if (later_) reposition();
}

void describe(Class<ChildLayout> c) {
  c.base<Component>()
      .field<&ChildLayout::sorting>("sorting")
      .field<&ChildLayout::compare>("compare")
      .field<&ChildLayout::skipInactive>("skipInactive")
      .field<&ChildLayout::animate>("animate")
      .field<&ChildLayout::keepInside>("keepInside")
      .method<&ChildLayout::reposition>("reposition")
      .method<&ChildLayout::repositionLater>("repositionLater")
      .method<&ChildLayout::childrenInOrder>("childrenInOrder")
      .enumeration<ChildLayout::Sorting>("Sorting");
  describeEvent<&ChildLayout::onReposition>(c, "onReposition");
}

}  // namespace engine
