#pragma once
#include <string_view>

namespace engine {

// A text without the blanks and line ends around it.
constexpr std::string_view trimmed(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n\v\f";
  size_t start = text.find_first_not_of(blanks);
  return start == text.npos ? std::string_view() : text.substr(start, text.find_last_not_of(blanks) + 1 - start);
}

}  // namespace engine
