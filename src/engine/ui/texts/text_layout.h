#pragma once
#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/font.h"
#include "engine/objects/services.h"

namespace engine {

// Measures texts and breaks them into lines. One set of settings is shared by all: a label leaves its own behind when
// it has laid out its text, and scripts go on measuring with them.
//
// Marks inside a text change its look and take no room: "[rrggbb]" or "[rrggbbaa]" a colour, "[b]" bold, "[-]" or
// "[/b]" the end of the last one that is open.
class TextLayout : public OneOfAKind {
 public:
  static constexpr int endless = 1'000'000;

  Ref<Font> font;
  float fontScale = 1;  // size of the text over that of its font
  float spacing = 0;    // after each character
  float lineHeight = 0;
  int width = endless;  // where lines break
  int maxLines = 0;     // 0 for any number
  bool marks = true;    // take marks as such, or as plain text
  bool symbols = true;  // draw the font's symbols

  struct Line {
    std::string text;  // as shown, without marks
    float width = 0;
  };
  // A text taken apart once, for several tries at different sizes.
  struct Unit {
    char32_t character;  // or the first character of a symbol
    const FontSymbol* symbol;
    float advance, kerning;  // at the font's own size
  };
  std::vector<Unit> takeApart(std::string_view text, bool reportFaults = true) const;
  std::vector<Line> breakLines(const std::vector<Unit>& text) const;
  std::optional<size_t> countLines(const std::vector<Unit>& text) const;  // none when a word does not fit a line

  float advance(char32_t character, char32_t previous) const;  // 0 when the font lacks it
  static std::u32string withoutMarks(std::u32string_view text);
  // Width of the last line, with the spacing behind it, and height of all lines.
  glm::vec2 CalculateLastPrintedSize(std::string_view text) const;

 private:
  // Calls `take` for each line with its first unit, the unit behind its last one, and its width. False when a word had
  // to be cut.
  template <class Take>
  bool eachLine(const std::vector<Unit>& text, Take take) const;
};

void describe(Class<TextLayout> c);

}  // namespace engine
