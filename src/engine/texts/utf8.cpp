#include "engine/texts/utf8.h"

#include <cstdint>

namespace engine {

char32_t nextCharacter(std::string_view utf8, size_t& at) {
  auto first = uint8_t(utf8[at++]);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4) return malformedCharacter;
  char32_t character = first & (0x3F >> more);
  for (int i = 0; i < more; ++i, ++at) {
    if (at >= utf8.size() || (uint8_t(utf8[at]) & 0xC0) != 0x80) return malformedCharacter;
    character = character << 6 | (uint8_t(utf8[at]) & 0x3F);
  }
  constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
  bool surrogate = character >= 0xD800 && character < 0xE000;
  return character < smallest[more] || character > 0x10FFFF || surrogate ? malformedCharacter : character;
}

void append(std::string& utf8, char32_t character) {
  if (character < 0x80) {
    utf8 += char(character);
    return;
  }
  int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  constexpr int heads[] = {0, 0xC0, 0xE0, 0xF0};
  utf8 += char(heads[more] | character >> (6 * more));
  while (more-- > 0) utf8 += char(0x80 | (character >> (6 * more) & 0x3F));
}

std::u32string toCharacters(std::string_view utf8) {
  std::u32string characters;
  characters.reserve(utf8.size());
  for (size_t at = 0; at < utf8.size();) characters += nextCharacter(utf8, at);
  return characters;
}

std::string toUtf8(std::u32string_view characters) {
  std::string utf8;
  utf8.reserve(characters.size() * 3);
  for (char32_t character : characters) append(utf8, character);
  return utf8;
}

}  // namespace engine
