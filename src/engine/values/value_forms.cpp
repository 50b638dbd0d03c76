/*
 * Converts colours and four-part vectors to and from values. Both readers share fourNumbers for
 * tables and lists, while a colour given as text is parsed as hexadecimal first. Both writers give
 * tables with the same keys that the readers look up, so a written value can be read back.
 */
#include "engine/values/value_forms.h"

#include <array>
#include <charconv>

namespace engine {
namespace {

// By key or, in a list, by place. What is missing at the end keeps its value.
std::optional<std::array<float, 4>> fourNumbers(const Value& value, const char* keys, size_t needed) {
  // The starting 1 is what an omitted fourth part keeps: with `needed` 3, {1, 0, 0} becomes 1, 0,
  // 0, 1.
  std::array<float, 4> numbers{0, 0, 0, 1};
  for (size_t i = 0; i < 4; ++i) {
    Value part = value[std::string_view(keys + i, 1)];
    if (part.isNone()) part = value[i];
    auto number = part.toNumber();
    if (part.isNone() && i >= needed) continue;
    if (!number) return {};
    numbers[i] = float(*number);
  }
  return numbers;
}

}  // namespace

std::optional<Color> Conversion<Color>::from(const Value& value) {
  if (auto* text = value.get<std::string>()) {
    uint32_t bytes = 0;
    auto read = std::from_chars(text->data(), text->data() + text->size(), bytes, 16);
    if (read.ptr != text->data() + text->size() || (text->size() != 6 && text->size() != 8)) return {};
    // Six digits lack opacity, so it is appended as full: ff0000 becomes ff0000ff, which splits
    // into 255, 0, 0, 255.
    if (text->size() == 6) bytes = bytes << 8 | 0xFF;
    return Color::ofBytes(uint8_t(bytes >> 24), uint8_t(bytes >> 16), uint8_t(bytes >> 8), uint8_t(bytes));
  }
  auto numbers = fourNumbers(value, "rgba", 3);
  if (!numbers) return {};
  auto& [r, g, b, a] = *numbers;
  return Color{r, g, b, a};
}

Value Conversion<Color>::to(const Color& color) {
  return Table{{"r", color.r}, {"g", color.g}, {"b", color.b}, {"a", color.a}};
}

std::optional<glm::vec4> Conversion<glm::vec4>::from(const Value& value) {
  auto numbers = fourNumbers(value, "xyzw", 4);
  if (!numbers) return {};
  auto& [x, y, z, w] = *numbers;
  return glm::vec4(x, y, z, w);
}

Value Conversion<glm::vec4>::to(const glm::vec4& numbers) {
  return Table{{"x", numbers.x}, {"y", numbers.y}, {"z", numbers.z}, {"w", numbers.w}};
}

}  // namespace engine
