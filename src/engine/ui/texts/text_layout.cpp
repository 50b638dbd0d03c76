/*
 * Measures text and breaks it into lines with the settings the shared TextLayout holds at the
 * moment. takeApart() drops the marks and turns the rest into units measured at the font's own
 * size, so the same units can be laid out at several scales. breakLines() and countLines() both
 * run on eachLine() and so agree on where lines end. CalculateLastPrintedSize() works on the
 * string itself and wraps at any character, without looking for blanks.
 */
#include "engine/ui/texts/text_layout.h"

#include <cmath>

#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/texts/utf8.h"

namespace engine {
namespace {

enum class Mark { none, opens, closes };

bool isHex(std::u32string_view text) {
  for (char32_t c : text) {
    if (!((c >= '0' && c <= '9') || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F'))) return false;
  }
  return true;
}

// The mark that begins at `at`, and its length.
Mark markAt(std::u32string_view text, size_t at, size_t& length) {
  if (text[at] != '[') return Mark::none;
  // Nine characters hold the longest mark, eight hex digits and the closing bracket.
  std::u32string_view rest = text.substr(at + 1, 9);
  size_t end = rest.find(']');
  if (end == rest.npos) return Mark::none;
  // Counts both brackets: "[ff0000]" has `end` 6 and length 8. It is also set for brackets that
  // turn out to be no mark, such as "[abc]", so callers must put it back to 1.
  length = end + 2;
  std::u32string_view inside = rest.substr(0, end);
  if (inside == U"-" || inside == U"/b") return Mark::closes;
  return inside == U"b" || ((end == 6 || end == 8) && isHex(inside)) ? Mark::opens : Mark::none;
}

// Lines of these may break between any two characters.
bool isEastAsian(char32_t character) { return character >= 0x2E80 && character < 0xE000; }

bool isBlank(const TextLayout::Unit& unit) { return unit.character == ' ' && !unit.symbol; }

std::string beginning(std::string_view text) {
  constexpr size_t shown = 60;
  return std::string(text.substr(0, shown)) + (text.size() > shown ? "…" : "");
}

}  // namespace

std::u32string TextLayout::withoutMarks(std::u32string_view text) {
  std::u32string plain;
  for (size_t i = 0, length = 1; i < text.size(); i += length, length = 1) {
    if (markAt(text, i, length) == Mark::none) plain += text[i], length = 1;
  }
  return plain;
}

std::vector<TextLayout::Unit> TextLayout::takeApart(std::string_view utf8, bool reportFaults) const {
  std::u32string text = toCharacters(utf8);
  // A replacement character that the text itself contains is no fault, hence the second search.
  if (reportFaults && text.find(malformedCharacter) != text.npos && utf8.find("\uFFFD") == utf8.npos) {
    // Decoding and encoding again replaces broken bytes, also those of a character cut by
    // beginning(), before they reach the log.
    logWarning("The text \"{}\" is not UTF-8", toUtf8(toCharacters(beginning(utf8))));
  }
  std::vector<Unit> units;
  if (!font) return units;
  units.reserve(text.size());
  int open = 0;
  char32_t previous = 0;
  for (size_t i = 0, length = 1; i < text.size(); i += length, length = 1) {
    char32_t character = text[i];
    if (marks) {
      Mark mark = markAt(text, i, length);
      if (mark == Mark::opens) ++open;
      // An end mark with nothing open is still dropped from the text but not counted.
      if (mark == Mark::closes && open > 0) --open;
      if (mark != Mark::none) continue;
      length = 1;
    }
    // Symbols are tried before single characters, and the whole sequence is skipped. Clearing
    // `previous` keeps kerning from reaching across a symbol; a line break does the same.
    if (auto* symbol = symbols ? font->symbolAt(text, i) : nullptr) {
      units.push_back({character, symbol, symbol->advance, 0});
      length = symbol->sequence.size();
      previous = 0;
    } else if (character == '\n') {
      units.push_back({character, nullptr, 0, 0});
      previous = 0;
    } else if (character >= ' ') {
      float advance = font->advance(character);
      // An advance of 0 means the font lacks the character. It gets no unit, and `previous` stays,
      // so the next character is kerned against the last one that is shown.
      if (advance == 0) {
        if (character != malformedCharacter) font->reportMissing(character);
        continue;
      }
      units.push_back({character, nullptr, advance, font->kerning(previous, character)});
      previous = character;
    }
  }
  if (reportFaults && open > 0) logWarning("The text \"{}\" has marks that do not close", beginning(utf8));
  return units;
}

// Fills each line until a unit passes the width, then goes back to the last gap. With width 50 and
// advances of 10, "aaa bbb" overflows at the second b: the line "aaa" is taken with width 30, and
// x falls from 50 to 10 for the b already placed.
template <class Take>
bool TextLayout::eachLine(const std::vector<Unit>& text, Take take) const {
  size_t begin = 0;  // of the line
  float x = 0;
  bool whole = true;
  struct {                     // the last place in the line where it may break
    size_t end = 0, next = 0;  // a blank in between is dropped
    float width = 0, nextX = 0;
  } gap;
  for (size_t i = 0; i < text.size(); ++i) {
    const Unit& unit = text[i];
    if (unit.character == '\n') {
      take(begin, i, x);
      begin = i + 1;
      x = 0;
      continue;
    }
    if (i > begin) {
      const Unit& last = text[i - 1];
      if (isBlank(last)) {
        // The line would end before the blank and the next begin behind it, so the blank counts
        // for neither.
        gap = {i - 1, i, x - last.advance * fontScale - spacing, x};
      } else if (unit.symbol || last.symbol || isEastAsian(unit.character) || isEastAsian(last.character)) {
        gap = {i, i, x, x};
      }
    }
    float advance = (unit.advance + (i > begin ? unit.kerning : 0)) * fontScale + spacing;
    // A blank may stick out, since a break there drops it. This is a loop because the part carried
    // over can still be too wide together with this unit.
    while (i > begin && std::round(x + advance) > float(width) && !isBlank(unit)) {
      // A gap from an earlier line lies at or before `begin` and no longer counts, so it needs no
      // reset.
      if (gap.next > begin) {
        take(begin, gap.end, gap.width);
        begin = gap.next;
        x -= gap.nextX;
      } else {
        // Without a gap the word is cut before this unit. A line keeps at least one unit, so even
        // one wider than the line gets placed.
        whole = false;
        take(begin, i, x);
        begin = i;
        x = 0;
      }
    }
    x += advance;
  }
  // Runs for an empty text too, and gives an empty last line after a final line break.
  take(begin, text.size(), x);
  return whole;
}

std::vector<TextLayout::Line> TextLayout::breakLines(const std::vector<Unit>& text) const {
  std::vector<Line> lines;
  eachLine(text, [&](size_t begin, size_t end, float lineWidth) {
    if (maxLines > 0 && lines.size() >= size_t(maxLines)) return;
    Line& line = lines.emplace_back();
    // The measured width includes the spacing behind the last character, which is not part of the
    // visible line.
    line.width = end > begin ? lineWidth - spacing : 0;
    for (size_t i = begin; i < end; ++i) {
      if (text[i].symbol) {
        line.text += toUtf8(text[i].symbol->sequence);
      } else {
        append(line.text, text[i].character);
      }
    }
  });
  return lines;
}

// Ignores `maxLines`, so the caller learns how many lines the text really needs.
std::optional<size_t> TextLayout::countLines(const std::vector<Unit>& text) const {
  size_t lines = 0;
  bool whole = eachLine(text, [&](size_t, size_t, float) { ++lines; });
  return whole ? std::optional(lines) : std::nullopt;
}

float TextLayout::advance(char32_t character, char32_t previous) const {
  float own = font ? font->advance(character) : 0;
  return own == 0 ? 0 : (own + font->kerning(previous, character)) * fontScale;
}

glm::vec2 TextLayout::CalculateLastPrintedSize(std::string_view utf8) const {
  if (utf8.empty()) return {0, 0};
  std::u32string text = toCharacters(utf8);
  if (marks) text = withoutMarks(text);
  glm::vec2 size(0, lineHeight);
  auto place = [&](float advance) {
    if (std::round(size.x + advance) > float(width)) {
      size = {advance, size.y + lineHeight};
    } else {
      size.x += advance;
    }
  };
  char32_t previous = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\n') size = {0, size.y + lineHeight};
    if (text[i] < ' ') continue;
    if (auto* symbol = symbols && font ? font->symbolAt(text, i) : nullptr) {
      place(spacing + symbol->advance * fontScale);
      // One less than the sequence, as the loop itself steps on by one.
      i += symbol->sequence.size() - 1;
      previous = 0;
    } else if (float own = advance(text[i], previous); own != 0) {
      place(own + spacing);
      previous = text[i];
    }
  }
  return size;
}

void describe(Class<TextLayout> c) {
  c.field<&TextLayout::font>("font")
      .field<&TextLayout::fontScale>("fontScale")
      .field<&TextLayout::spacing>("spacing")
      .field<&TextLayout::lineHeight>("lineHeight")
      .field<&TextLayout::width>("width")
      .field<&TextLayout::maxLines>("maxLines")
      .field<&TextLayout::marks>("marks")
      .field<&TextLayout::symbols>("symbols")
      .classMethod<[](std::string_view text) { return toUtf8(TextLayout::withoutMarks(toCharacters(text))); }>(
          "withoutMarks")
      .method<&TextLayout::CalculateLastPrintedSize>("CalculateLastPrintedSize");
}

}  // namespace engine
