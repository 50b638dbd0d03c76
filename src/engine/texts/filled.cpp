/*
 * Fills numbered marks in a single pass, cutting what is done off the front of the view.
 */
#include "engine/texts/filled.h"

#include <charconv>

namespace engine {

std::string filled(std::string_view text, std::initializer_list<std::string_view> values, size_t first) {
  std::string result;
  for (size_t open; (open = text.find('{')) != text.npos;) {
    result += text.substr(0, open);
    text.remove_prefix(open + 1);
    size_t number = 0;
    const auto [digitsEnd, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    const size_t digits = size_t(digitsEnd - text.data());
    const bool isMark = error == std::errc() && text.substr(digits).starts_with('}');
    // The first comparison keeps the subtraction from wrapping around: with `first` 1, the mark
    // {0} stays as it is.
    if (isMark && number >= first && number - first < values.size()) {
      result += values.begin()[number - first];
      text.remove_prefix(digits + 1);
    } else {
      // Only the brace is used up, so a mark right behind it still counts: "{{0}" with "a" gives
      // "{a".
      result += '{';
    }
  }
  return result.append(text);
}

}  // namespace engine
