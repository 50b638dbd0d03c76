/*
 * Fills the advances once, from the size at construction: 20 / 2 = 10 from the space up to U+2E7F,
 * and 20 in the two wide ranges.
 */
#include "engine/assets/fixed_font.h"

namespace engine {

FixedFont::FixedFont() {
  name = "fixed";
  constexpr char32_t firstWide = 0x2E80, lastOfPlane = 0xFFFF, firstEmoji = 0x1F000, lastEmoji = 0x1FAFF;
  for (char32_t character = ' '; character < firstWide; ++character) setAdvance(character, float(size) / 2);
  for (char32_t character = firstWide; character <= lastOfPlane; ++character) setAdvance(character, float(size));
  for (char32_t character = firstEmoji; character <= lastEmoji; ++character) setAdvance(character, float(size));
}

}  // namespace engine
