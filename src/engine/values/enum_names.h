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
  return text.front() == '(' ? std::string_view() : text.substr(text.rfind(':') + 1);
}

// Those of an enumeration that counts from 0.
template <class Enum>
const std::vector<std::string_view>& enumNames() {
  static const std::vector<std::string_view> names = []<size_t... i>(std::index_sequence<i...>) {
    std::vector<std::string_view> found;
    auto add = [&](std::string_view name) { return name.empty() ? false : (found.push_back(name), true); };
    (void)(add(enumName<Enum(i)>()) && ...);
    return found;
  }
  (std::make_index_sequence<32>());
  return names;
}

template <class Enum>
std::optional<Enum> enumNamed(std::string_view name) {
  auto& names = enumNames<Enum>();
  for (size_t i = 0; i < names.size(); ++i) {
    if (names[i] == name) return Enum(i);
  }
  return {};
}

}  // namespace engine
