#pragma once
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

#include "engine/callbacks.h"
#include "engine/to_int.h"
#include "engine/values/color.h"
#include "engine/values/function.h"

// More types that scripts and templates can give and get.
namespace engine {

// {r = 1, g = 0, b = 0, a = 1}, a list of three or four numbers, or "ff0000" with or without opacity.
template <>
struct Conversion<Color> {
  static constexpr auto name = "colour";
  static std::optional<Color> from(const Value& value);
  static Value to(const Color& color);
};

// {x = …, y = …, z = …, w = …} or a list of four numbers.
template <>
struct Conversion<glm::vec4> {
  static constexpr auto name = "list of four numbers";
  static std::optional<glm::vec4> from(const Value& value);
  static Value to(const glm::vec4& numbers);
};

template <>
struct Conversion<glm::ivec2> {
  static constexpr auto name = "point";
  static std::optional<glm::ivec2> from(const Value& value) {
    if (auto point = value.toPoint()) return glm::ivec2(toInt(point->x), toInt(point->y));
    return {};
  }
  static Value to(const glm::ivec2& point) { return glm::vec2(point); }
};

template <class T, size_t size>
struct Conversion<std::array<T, size>> {
  static Value to(const std::array<T, size>& list) { return Value::List(list.begin(), list.end()); }
};

// Scripts get a single function, also when there are several callbacks.
template <class... Args>
struct Conversion<Callbacks<Args...>> {
  using One = Callback<void(Args...)>;
  static constexpr auto name = "function";
  static std::optional<Callbacks<Args...>> from(const Value& value) {
    if (auto one = value.to<One>()) return Callbacks<Args...>(std::move(*one));
    return {};
  }
  static Value to(const Callbacks<Args...>& callbacks) { return Conversion<One>::to(callbacks.asOne()); }
};

}  // namespace engine
