/*
 * Lays out a label's text lazily: a changed setting only clears a flag, and settle() does the work
 * once lines or sizes are asked for. It puts the label's settings into the shared TextLayout,
 * takes the text apart, chooses a font size, breaks the lines and may resize the widget. Since
 * other labels use the same TextLayout, the settings have to be shared again before it measures
 * for this one.
 */
#include "engine/ui/texts/label.h"

#include <cmath>
#include <glm/common.hpp>

#include "engine/assets/fixed_font.h"
#include "engine/classes/class.h"
#include "engine/objects/services.h"
#include "engine/texts/utf8.h"
#include "engine/to_int.h"
#include "engine/values/value_forms.h"

namespace engine {

void Label::setText(std::string text) {
  if (text == text_) return;
  text_ = std::move(text);
  // Only a new text may report its faults again; a changed font or size lays the same text out
  // without another warning.
  faultsReported_ = false;
  textChanged();
}

void Label::textChanged() {
  settled_ = false;
  changed();
}

// Spacing shrinks along with the text. With an own size of 20, a font of size 40 and a line
// spacing of 4, `fontSize` 10 gives a scale of 0.25 and a line height of (20 + 4) * 0.5 = 12.
void Label::shareSettings(int fontSize) const {
  auto& layout = the<TextLayout>();
  layout.font = font_ ? font_ : &the<FixedFont>();
  float shrunk = float(fontSize) / float(fontSize_);
  layout.fontScale = float(fontSize) / float(layout.font->size);
  layout.spacing = float(spacing_.x) * shrunk;
  layout.lineHeight = (float(fontSize_) + float(spacing_.y)) * shrunk;
  layout.width = overflow_ == Overflow::resizeFreely ? TextLayout::endless : givenSize().x;
  layout.maxLines = maxLines_;
  layout.marks = marks_;
  layout.symbols = symbols_;
}

void Label::shareSettings() const {
  settle();
  shareSettings(shownFontSize_);
}

void Label::settle() const {
  // The size is compared too, because a resized widget may need other line breaks although no
  // setting of the label changed.
  if (settled_ && settledSize_ == givenSize()) return;
  settled_ = true;
  auto& layout = the<TextLayout>();
  shareSettings(fontSize_);
  auto text = layout.takeApart(text_, !std::exchange(faultsReported_, true));
  shownFontSize_ = overflow_ == Overflow::shrink ? sizeThatFits(text) : fontSize_;
  // sizeThatFits() leaves the size it tried last in the layout, which need not be the one it
  // returned.
  shareSettings(shownFontSize_);
  lines_.clear();
  // breakLines() makes one empty line of an empty text, which would give the label a height.
  if (!text.empty()) lines_ = layout.breakLines(text);
  if (overflow_ == Overflow::clamp) {
    // At least one line stays, however low the label is. A height of 48 with lines of 24 keeps
    // two.
    size_t room = std::max(1, toInt(float(givenSize().y) / layout.lineHeight));
    if (lines_.size() > room) lines_.resize(room);
  }

  printedSize_ = {0, float(lines_.size()) * layout.lineHeight};
  for (auto& line : lines_) printedSize_.x = std::max(printedSize_.x, line.width);
  const glm::ivec2 needed(toInt(std::ceil(printedSize_.x)), toInt(std::ceil(printedSize_.y)));
  if (overflow_ == Overflow::resizeFreely) takeSize(needed);
  if (overflow_ == Overflow::resizeHeight) takeSize({givenSize().x, needed.y});
  // Taken after the label has resized itself, so that its own change does not count as a reason to
  // lay out again.
  settledSize_ = givenSize();
}

// The largest size, up to the label's own, at which the text fits.
int Label::sizeThatFits(const std::vector<TextLayout::Unit>& text) const {
  auto& layout = the<TextLayout>();
  // More lines than allowed are no reason to shrink when the text itself has them.
  size_t breaks = std::count_if(text.begin(), text.end(), [](auto& unit) { return unit.character == '\n'; });
  // With `maxLines_` 2 and three line breaks in the text, four lines are allowed.
  size_t mostLines = maxLines_ > 0 ? std::max(size_t(maxLines_), breaks + 1) : SIZE_MAX;
  auto fits = [&](int size) {
    shareSettings(size);
    auto lines = layout.countLines(text);
    return lines && float(*lines) * layout.lineHeight <= float(givenSize().y) && *lines <= mostLines;
  };
  if (fits(fontSize_)) return fontSize_;
  // Halves the range between a size taken as good and one known to be too large. From 20 it tries
  // 10, then 15 or 5. Size 1 is never tried, so it is the answer even when nothing fits.
  int good = 1, bad = fontSize_;
  while (bad - good > 1) {
    int middle = good + (bad - good) / 2;
    (fits(middle) ? good : bad) = middle;
  }
  return good;
}

std::string Label::shownText() const {
  std::string text = wholeText();
  // Cuts by characters and not by bytes, so a multi-byte character stays whole. A count beyond the
  // end gives the whole text.
  return visibleCharacters < 0 ? text : toUtf8(toCharacters(text).substr(0, size_t(visibleCharacters)));
}

std::string Label::wholeText() const {
  std::string text;
  for (auto& line : lines()) {
    if (&line != &lines_.front()) text += '\n';
    text += line.text;
  }
  return text;
}

glm::vec2 Label::lastPrintedSize(const std::string& text, bool full) const {
  // With `full` the shared font is let go after measuring, so settings have to be shared again
  // before the next measurement that relies on them.
  if (full) shareSettings();
  glm::vec2 size = the<TextLayout>().CalculateLastPrintedSize(text);
  if (full) the<TextLayout>().font = nullptr;
  return size;
}

Asset* Label::source() const {
  if (lines().empty()) return nullptr;
  return font_ ? font_.get() : &the<FixedFont>();
}

// The casts choose one overload each; of shareSettings() only the one without a font size is
// registered.
void describe(Class<Label> c) {
  c.base<Widget>()
      .property<&Label::text, &Label::setText>("text")
      .property<&Label::font, &Label::setFont>("font")
      .property<&Label::fontSize, &Label::setFontSize>("fontSize")
      .property<&Label::spacing, &Label::setSpacing>("spacing")
      .property<&Label::overflow, &Label::setOverflow>("overflow")
      .property<&Label::maxLines, &Label::setMaxLines>("maxLines")
      .property<&Label::marks, &Label::setMarks>("marks")
      .property<&Label::symbols, &Label::setSymbols>("symbols")
      .field<&Label::alignment>("alignment")
      .field<&Label::crispness>("crispness")
      .field<&Label::effect>("effect")
      .field<&Label::effectColor>("effectColor")
      .field<&Label::effectDistance>("effectDistance")
      .field<&Label::gradient>("gradient")
      .field<&Label::gradientTop>("gradientTop")
      .field<&Label::gradientBottom>("gradientBottom")
      .field<&Label::visibleCharacters>("visibleCharacters")
      .property<&Label::printedSize>("printedSize")
      .property<&Label::shownText>("shownText")
      .method<static_cast<glm::vec2 (Label::*)(const std::string&) const>(&Label::lastPrintedSize),
              static_cast<glm::vec2 (Label::*)(const std::string&, bool) const>(&Label::lastPrintedSize)>(
          "lastPrintedSize")
      .method<static_cast<void (Label::*)() const>(&Label::shareSettings)>("shareSettings")
      .enumeration<Label::Overflow>("Overflow")
      .enumeration<Label::Effect>("Effect")
      .enumeration<Label::Alignment>("Alignment")
      .enumeration<Label::Crispness>("Crispness");
}

}  // namespace engine
