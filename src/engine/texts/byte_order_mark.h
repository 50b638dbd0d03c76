#pragma once
#include <string_view>

namespace engine {

// What some editors write before a text in UTF-8.
inline constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

// Returns a string for a string, and a view for a view.
template <class Text>
Text withoutByteOrderMark(Text text) {
  if (text.starts_with(byteOrderMark)) return text.substr(byteOrderMark.size());
  return text;
}

}  // namespace engine
