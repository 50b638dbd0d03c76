#include "engine/ui/lists/endless_list.h"

#include <cmath>

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/ui/lists/scroll_view.h"
#include "engine/ui/widgets/panel.h"
#include "engine/values/value_forms.h"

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
  if (!panel || itemSize <= 0) return;
  glm::vec4 region = panel->finalClipRegion();
  glm::vec3 center = node().toLocal(panel->node().toWorld({region.x, region.y, 0}));
  float middle = isHorizontal() ? center.x : -center.y, visible = (isHorizontal() ? region.z : region.w) / 2;
  std::erase_if(children_, [](auto& child) { return !child; });
  int count = int(children_.size());
  for (int i = 0; i < count; ++i) {
    Ref<Node> child = children_[size_t(i)];
    int item = int(std::round(placeOf(*child) / itemSize));
    int nearest = item - int(std::round((float(item) * itemSize - middle) / (itemSize * float(count)))) * count;
    if (nearest != item && exists(nearest)) show(size_t(i), item = nearest);
    bool inside = std::abs(float(item) * itemSize - middle) < visible + itemSize;
    if (child && hideOutside) child->setActive(exists(item) && inside);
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
