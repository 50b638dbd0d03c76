#include "engine/ui/endless_list.h"

#include <cmath>

#include "engine/class.h"
#include "engine/node.h"
#include "engine/ui/panel.h"
#include "engine/ui/scroll_view.h"
#include "engine/value_forms.h"

namespace engine {

bool EndlessList::isHorizontal() const {
  auto* view = node().getAbove<ScrollView>();
  return view && view->movement.x != 0;
}

float EndlessList::placeOf(const Node& child) const {
  return isHorizontal() ? child.position().x : -child.position().y;
}

void EndlessList::show(size_t child, int item) {
  Node& moved = *children_[child];
  float place = float(item) * itemSize;
  glm::vec3 position = moved.position();
  (isHorizontal() ? position.x : position.y) = isHorizontal() ? place : -place;
  moved.setPosition(position);
  if (onShowItem) guarded("An item of an endless list", [&] { onShowItem(&moved, int(child), item); });
}

void EndlessList::reset() {
  children_.clear();
  for (auto& child : node().children()) children_.emplace_back(child.get());
  for (size_t i = 0; i < children_.size(); ++i) {
    children_[i]->setActive(exists(int(i)));
    if (exists(int(i))) show(i, int(i));
  }
  wrap();
}

void EndlessList::wrap() {
  auto* panel = node().getAbove<Panel>();
  if (!panel) return;
  glm::vec4 region = panel->finalClipRegion();
  glm::vec3 center = node().toLocal(panel->node().toWorld({region.x, region.y, 0}));
  float middle = isHorizontal() ? center.x : -center.y, visible = (isHorizontal() ? region.z : region.w) / 2;
  std::erase_if(children_, [](auto& child) { return !child; });
  float length = itemSize * float(children_.size());
  if (length <= 0) return;
  for (size_t i = 0; i < children_.size(); ++i) {
    Ref<Node> child = children_[i];
    float distance = placeOf(*child) - middle;
    float moved = distance - std::round(distance / length) * length;  // the nearest of its places
    int item = int(std::round((middle + moved) / itemSize));
    if (std::abs(moved - distance) > itemSize / 2 && exists(item)) {
      show(i, item);
      distance = moved;
    }
    if (child && hideOutside)
      child->setActive(exists(int(std::round(placeOf(*child) / itemSize))) && std::abs(distance) < visible + itemSize);
  }
}

void EndlessList::onLateFrame() {
  auto* panel = node().getAbove<Panel>();
  if (panel && std::exchange(shownOffset_, panel->clipOffset) != panel->clipOffset) wrap();
}

void describe(Class<EndlessList> c) {
  c.base<Component>()
      .field<&EndlessList::itemSize>("itemSize")
      .field<&EndlessList::firstItem>("firstItem")
      .field<&EndlessList::lastItem>("lastItem")
      .field<&EndlessList::hideOutside>("hideOutside")
      .field<&EndlessList::onShowItem>("onShowItem")
      .method<&EndlessList::reset>("reset")
      .method<&EndlessList::wrap>("wrap");
}

}  // namespace engine
