#pragma once
#include "engine/space/ray.h"
#include "engine/space/rect.h"
#include "engine/values/value_forms.h"

// Rays and rectangles as scripts and templates give and get them.
namespace engine {

// {origin = …, direction = …}; the direction may have any length but 0.
template <>
struct Conversion<Ray> {
  static constexpr auto name = "ray";
  static std::optional<Ray> from(const Value& value);
  static Value to(const Ray& ray);
};

// {x = …, y = …, width = …, height = …} or a list of these four.
template <>
struct Conversion<Rect> {
  static constexpr auto name = "rectangle";
  static std::optional<Rect> from(const Value& value);
  static Value to(const Rect& rect);
};

void describe(Class<Rect> c);

}  // namespace engine
