#pragma once
#include <charconv>
#include <optional>
#include <string>
#include <string_view>

#include "engine/texts/trimmed.h"

namespace engine {

// Numbers as texts and back, the same in every locale.

// In the shortest form: 2.5, 3, 1e+20.
std::string numberText(double number);

// Empty unless the text is a single number, with or without blanks around it.
template <class Number>
std::optional<Number> numberIn(std::string_view text) {
  text = trimmed(text);
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  Number number;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

}  // namespace engine
