#pragma once
#include <algorithm>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/assets/font.h"
#include "engine/ui/texts/text_layout.h"
#include "engine/ui/widgets/widget.h"

namespace engine {

// A text. It is laid out when somebody asks for its size or its lines, at the latest at the end of the frame.
class Label : public Widget {
 public:
  // What happens to a text that does not fit: it gets smaller, is cut off, or the label takes its size, or its height.
  enum class Overflow { shrink, clamp, resizeFreely, resizeHeight };
  enum class Effect { none, shadow, outline };
  enum class Alignment { automatic, left, center, right, justified };  // automatic: as the pivot lies
  enum class Crispness { never, onDesktop, always };                   // whether a shrunk text is drawn anew

  const std::string& text() const { return text_; }
  void setText(std::string text);
  Font* font() const { return font_.get(); }  // without one the label uses the fixed font
  void setFont(Font* font) { set(font_, Ref<Font>(font)); }
  int fontSize() const { return fontSize_; }
  void setFontSize(int size) { set(fontSize_, std::max(size, 1)); }
  glm::ivec2 spacing() const { return spacing_; }  // between characters and between lines
  void setSpacing(glm::ivec2 spacing) { set(spacing_, spacing); }
  Overflow overflow() const { return overflow_; }
  void setOverflow(Overflow overflow) { set(overflow_, overflow); }
  int maxLines() const { return maxLines_; }  // 0 for any number
  void setMaxLines(int lines) { set(maxLines_, std::max(lines, 0)); }
  bool marks() const { return marks_; }  // see TextLayout
  void setMarks(bool marks) { set(marks_, marks); }
  bool symbols() const { return symbols_; }
  void setSymbols(bool symbols) { set(symbols_, symbols); }

  Alignment alignment = Alignment::automatic;
  Crispness crispness = Crispness::onDesktop;
  Effect effect = Effect::none;
  Color effectColor = black;
  glm::vec2 effectDistance{1, 1};
  bool gradient = false;
  Color gradientTop = white;
  Color gradientBottom{0.7f, 0.7f, 0.7f, 1};

  int visibleCharacters = -1;  // how many are shown yet; -1 for all

  // ---- as laid out

  const std::vector<TextLayout::Line>& lines() const { return settle(), lines_; }
  glm::vec2 printedSize() const { return settle(), printedSize_; }
  std::string wholeText() const;  // without marks, with a line break where a line ends
  std::string shownText() const;  // as far as it is visible

  // Leaves this label's settings in the TextLayout that all share.
  void shareSettings() const;
  // Width of the last line and height of all, with the shared settings; `full` shares those of this label first.
  glm::vec2 lastPrintedSize(const std::string& text) const { return lastPrintedSize(text, false); }
  glm::vec2 lastPrintedSize(const std::string& text, bool full) const;

  Asset* source() const override;

 protected:
  void settle() const override;

 private:
  template <class T>
  void set(T& setting, T value) {
    if (setting == value) return;
    setting = std::move(value);
    textChanged();
  }
  void textChanged();
  void shareSettings(int fontSize) const;
  int sizeThatFits(const std::vector<TextLayout::Unit>& text) const;

  std::string text_;
  Ref<Font> font_;
  int fontSize_ = 20;
  glm::ivec2 spacing_{0};
  Overflow overflow_ = Overflow::shrink;
  int maxLines_ = 0;
  bool marks_ = true;
  bool symbols_ = true;

  mutable bool settled_ = false;
  mutable bool faultsReported_ = false;
  mutable int shownFontSize_ = 20;
  mutable glm::ivec2 settledSize_{0};  // of the widget, when the text was laid out
  mutable std::vector<TextLayout::Line> lines_;
  mutable glm::vec2 printedSize_{0};
};

void describe(Class<Label> c);

}  // namespace engine
