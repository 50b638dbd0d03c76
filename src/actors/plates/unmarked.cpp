#include "actors/plates/unmarked.h"

#include "engine/texts/utf8.h"
#include "engine/ui/texts/text_layout.h"

namespace client {

std::string unmarked(std::string_view name) {
  std::u32string text = toCharacters(name);
  for (size_t before = 0; text.size() != before;) {  // taking one mark out may leave another: "[[b]b]"
    before = text.size();
    text = TextLayout::withoutMarks(text);
  }
  return toUtf8(text);
}

std::string unmarkedIn(std::string text, std::string_view name) {
  const size_t place = text.find(name);
  return place == std::string::npos ? text : text.replace(place, name.size(), unmarked(name));
}

}  // namespace client
