#include "actors/plates/unmarked.h"

#include <algorithm>

#include "engine/texts/utf8.h"
#include "engine/ui/texts/text_layout.h"

namespace client {

// Taking one mark out may complete another around it: "[[b]b]". So each bracket that closes is compared with what is
// left in front of it.
std::string unmarked(std::string_view name) {
  constexpr size_t longestMark = std::string_view("[rrggbbaa]").size();
  std::u32string plain;
  for (const char32_t character : toCharacters(name)) {
    plain += character;
    if (character != ']') continue;
    const size_t from = plain.size() - std::min(plain.size(), longestMark);
    const size_t opening = std::u32string_view(plain).substr(from).rfind('[');
    if (opening == std::u32string_view::npos) continue;
    const size_t mark = from + opening;
    if (TextLayout::withoutMarks(std::u32string_view(plain).substr(mark)).empty()) plain.resize(mark);
  }
  return toUtf8(plain);
}

std::string unmarkedIn(std::string text, std::string_view name) {
  const size_t place = text.find(name);
  return place == std::string::npos ? text : text.replace(place, name.size(), unmarked(name));
}

}  // namespace client
