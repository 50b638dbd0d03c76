#include "engine/texts/utf8.h"

#include <utf8/checked.h>

#include <cstdint>
#include <iterator>

namespace engine {

char32_t nextCharacter(std::string_view text, size_t& at) {
  auto next = text.begin() + at;
  char32_t character = malformedCharacter;
  try {
    character = utf8::next(next, text.end());
  } catch (const utf8::exception&) {
    auto continues = [](char byte) { return (uint8_t(byte) & 0xC0) == 0x80; };
    for (next = text.begin() + at + 1; next != text.end() && continues(*next);) ++next;
  }
  at = size_t(next - text.begin());
  return character;
}

void append(std::string& text, char32_t character) {
  const bool exists = character < 0xD800 || (character >= 0xE000 && character <= 0x10FFFF);
  utf8::append(exists ? character : malformedCharacter, std::back_inserter(text));
}

std::u32string toCharacters(std::string_view text) {
  std::u32string characters;
  characters.reserve(text.size());
  for (size_t at = 0; at < text.size();) characters += nextCharacter(text, at);
  return characters;
}

std::string toUtf8(std::u32string_view characters) {
  std::string text;
  text.reserve(characters.size() * 3);
  for (char32_t character : characters) append(text, character);
  return text;
}

}  // namespace engine
