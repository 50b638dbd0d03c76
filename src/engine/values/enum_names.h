#pragma once
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The name of a constant as the source says it; empty when the enumeration has none of this value.
template <auto constant>
constexpr std::string_view enumName() {
  std::string_view text = __PRETTY_FUNCTION__;  // "… [with auto constant = engine::Ease::linear; …]"
  text.remove_prefix(text.find("constant = ") + 11);
  text = text.substr(0, text.find_first_of(";]"));
  bool isCast = text.back() >= '0' && text.back() <= '9' && text.find_last_not_of("-0123456789") == text.rfind(')');
  return isCast ? std::string_view() : text.substr(text.rfind(':') + 1);
}

// Constants are looked for from -1 up to this. Specialise it beside an enumeration that goes further.
template <class Enum>
constexpr int highestConstant = 40;

struct EnumConstant {
  std::string_view name;
  int number;
};

// From the lowest to the highest.
template <class Enum>
const std::vector<EnumConstant>& enumConstants() {
  static_assert(
      requires { Enum{0}; }, "an enumeration that takes numbers from outside needs a type: enum E : int");
  static const auto constants = []<int... i>(std::integer_sequence<int, i...>) {
    static constexpr EnumConstant tried[] = {{enumName<Enum(i - 1)>(), i - 1}...};
    std::vector<EnumConstant> found;
    for (auto& each : tried) {
      if (!each.name.empty()) found.push_back(each);
    }
    return found;
  }
  (std::make_integer_sequence<int, highestConstant<Enum> + 2>());
  return constants;
}

template <class Enum>
std::optional<Enum> enumNamed(std::string_view name) {
  for (auto& each : enumConstants<Enum>()) {
    if (each.name == name) return Enum(each.number);
  }
  return {};
}

// Empty when there is no constant of this value.
template <class Enum>
std::string_view enumName(Enum constant) {
  for (auto& each : enumConstants<Enum>()) {
    if (each.number == int(constant)) return each.name;
  }
  return {};
}

}  // namespace engine
