#include "engine/ui/lists/endless_list.h"

#include <cmath>

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/to_int.h"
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

void EndlessList::show(Node& cell, int child, int item) {
  float place = float(item) * itemSize;
  glm::vec3 position = cell.position();
  (isHorizontal() ? position.x : position.y) = isHorizontal() ? place : -place;
  cell.setPosition(position);
  guarded("An item of an endless list", [&] { onShowItem(&cell, child, item); });
}

// Showing or switching a cell calls the scripts, which may end any cell or the list, or reset it.
void EndlessList::reset() {
  children_ = node().childrenNow();
  const auto cells = children_;
  for (int i = 0; i < int(cells.size()) && !ended(); ++i) {
    auto& cell = cells[size_t(i)];
    if (cell) cell->setActive(exists(i));
    if (cell && exists(i)) show(*cell, i, i);
  }
  wrap();
}

void EndlessList::wrap() {
  auto* panel = node().getAbove<Panel>();
  if (ended() || !panel || !(itemSize > 0)) return;
  glm::vec4 region = panel->finalClipRegion();
  glm::vec3 center = node().toLocal(panel->node().toWorld({region.x, region.y, 0}));
  float middle = isHorizontal() ? center.x : -center.y, visible = (isHorizontal() ? region.z : region.w) / 2;
  std::erase_if(children_, [](auto& child) { return !child; });
  const auto cells = children_;
  const float count = float(cells.size());
  for (size_t i = 0; i < cells.size() && !ended(); ++i) {
    auto& cell = cells[i];
    if (!cell) continue;
    const float shown = std::round(placeOf(*cell) / itemSize);
    const int nearest = toInt(shown - std::round((shown * itemSize - middle) / (itemSize * count)) * count);
    int item = toInt(shown);
    if (nearest != item && exists(nearest)) show(*cell, int(i), item = nearest);
    bool inside = std::abs(float(item) * itemSize - middle) < visible + itemSize;
    if (cell && hideOutside) cell->setActive(exists(item) && inside);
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
