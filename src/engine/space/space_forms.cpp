#include "engine/space/space_forms.h"

#include <glm/geometric.hpp>

#include "engine/classes/class.h"

namespace engine {

std::optional<Ray> Conversion<Ray>::from(const Value& value) {
  auto origin = value["origin"].toPoint(), direction = value["direction"].toPoint();
  if (!origin || !direction || !(glm::length(*direction) > 0)) return {};
  return Ray{*origin, glm::normalize(*direction)};
}

Value Conversion<Ray>::to(const Ray& ray) { return Table{{"origin", ray.origin}, {"direction", ray.direction}}; }

std::optional<Rect> Conversion<Rect>::from(const Value& value) {
  Value listed = value["width"].isNone() ? value : Value::List{value["x"], value["y"], value["width"], value["height"]};
  auto numbers = listed.to<glm::vec4>();
  if (!numbers) return {};
  return Rect{numbers->x, numbers->y, numbers->z, numbers->w};
}

Value Conversion<Rect>::to(const Rect& rect) {
  return Table{{"x", rect.x}, {"y", rect.y}, {"width", rect.width}, {"height", rect.height}};
}

void describe(Class<Rect> c) {
  c.classMethod<[](float x, float y, float width, float height) {
     return Rect{x, y, width, height};
   }>("New")
      .classMethod<[](Rect rect, glm::vec2 point) { return rect.contains(point); }>("contains")
      .classMethod<[](Rect a, Rect b) { return a.overlaps(b); }>("overlaps");
}

}  // namespace engine
