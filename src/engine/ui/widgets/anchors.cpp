#include "engine/ui/widgets/anchors.h"

#include <cmath>
#include <optional>

#include "engine/scenes/node.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/widget.h"
#include "engine/ui/widgets/widget_tree.h"

namespace engine {
namespace {

// What a target shows, in the given space: the region of a panel, else its widgets.
Bounds boundsOf(const Node& target, const Node& space) {
  auto* panel = target.get<Panel>();
  if (!panel || target.get<Widget>()) return boundsBelow(target, space);
  Bounds bounds;
  for (glm::vec3 corner : panel->worldCorners()) bounds.add(space.toLocal(corner));
  return bounds;
}

std::optional<float> placeOf(const Anchors::Edge& edge, const Node& space, int axis) {
  if (!edge.target) return {};
  Bounds bounds = boundsOf(*edge.target, space);
  return bounds.min()[axis] + bounds.size()[axis] * edge.relative + float(edge.absolute);
}

}  // namespace

void Anchors::apply() {
  Node* parent = node().parent();
  auto* widget = node().get<Widget>();
  auto* panel = node().get<Panel>();
  if (!parent || (!widget && !panel)) return;
  glm::vec2 size =
      widget ? glm::vec2(widget->width(), widget->height()) : glm::vec2(panel->clipRegion.z, panel->clipRegion.w);
  glm::vec2 low = widget ? widget->lowerLeft() : glm::vec2(panel->finalClipRegion()) - size / 2.0f;
  glm::vec3 position = node().position();
  const Edge* edges[2][2] = {{&left, &right}, {&bottom, &top}};
  for (int axis = 0; axis < 2; ++axis) {
    auto from = placeOf(*edges[axis][0], *parent, axis), to = placeOf(*edges[axis][1], *parent, axis);
    if (from && to) {
      float pivot = size[axis] > 0 ? -low[axis] / size[axis] : 0;
      size[axis] = std::round(*to - *from);
      position[axis] = *from + pivot * size[axis];
    } else if (from) {
      position[axis] = *from - low[axis];
    } else if (to) {
      position[axis] = *to - low[axis] - size[axis];
    }
  }
  node().setPosition(position);
  if (widget) {
    widget->setSize(int(size.x), int(size.y));
  } else {
    panel->clipRegion.z = size.x;
    panel->clipRegion.w = size.y;
  }
}

void Anchors::onEnable() {
  if (update != Update::atStart) apply();
}
void Anchors::onStart() { apply(); }
void Anchors::onFrame() {
  if (update == Update::eachFrame) apply();
}

}  // namespace engine
