#include "engine/ui/widgets/ui_tools.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/space/space_forms.h"
#include "engine/to_int.h"
#include "engine/ui/widgets/spring_mover.h"
#include "engine/ui/widgets/widget_tree.h"

namespace engine {
namespace {

Value describedBounds(const Node& node, const Node& space) {
  Bounds bounds = boundsBelow(node, space);
  return Table{{"center", bounds.center()}, {"size", bounds.size()}, {"min", bounds.min()}, {"max", bounds.max()}};
}

// Degrees as the shortest turn, from -180 up to 180.
float wrapAngle(float degrees) { return std::remainder(degrees, 360.0f); }

float turnToward(float from, float to, float most) {
  return from + std::clamp(wrapAngle(to - from), -std::abs(most), std::abs(most));
}

float springStep(float from, float to, float strength, float seconds) {
  return from + (to - from) * springPart(strength, seconds);
}

// A speed that wears off, and the way that goes with it in this time.
Value slowDown(float speed, float strength, float seconds) {
  const float rest = 1 - springPart(strength, seconds);
  const float wear = -std::log(std::max(1 - strength * 0.001f, 1e-6f)) * 1000;  // a second
  return Value::List{speed * rest, wear > 0 ? speed * (1 - rest) / wear : speed * seconds};
}

// Moved by as little as it takes to lie in the room; what is larger lies in its middle.
Rect rectInside(Rect rect, const Rect& room) {
  auto place = [](float at, float size, float start, float space) {
    return size > space ? start + (space - size) / 2 : std::clamp(at, start, start + space - size);
  };
  return {place(rect.x, rect.width, room.x, room.width), place(rect.y, rect.height, room.y, room.height), rect.width,
          rect.height};
}

std::string colorText(const Color& color, std::optional<bool> withOpacity) {
  std::string text;
  for (float part : {color.r, color.g, color.b, color.a}) {
    text += fmt::format("{:02x}", toInt(std::round(std::clamp(part, 0.0f, 1.0f) * 255)));
  }
  return withOpacity.value_or(false) ? text : text.substr(0, 6);
}

}  // namespace

void describe(Class<UiTools> c) {
  c.classMethod<&describedBounds>("boundsBelow")
      .classMethod<&nextDepth>("nextDepth")
      .classMethod<&addWidgetCollider>("addWidgetCollider")
      .classMethod<&springPart>("springPart")
      .classMethod<&springStep>("springStep")
      .classMethod<&slowDown>("slowDown")
      .classMethod<&wrapAngle>("wrapAngle")
      .classMethod<&turnToward>("turnToward")
      .classMethod<&rectInside>("rectInside")
      .classMethod<&colorText>("colorText")
      .classMethod<[](const Color& color) { return color; }>("color");
}

}  // namespace engine
