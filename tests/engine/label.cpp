/*
 * Checks how labels break, size, measure and report text. The fixture puts labels on a stage, and
 * the tests read back the shown text, the label's size and the printed size. Measuring goes
 * through one shared layout, so the settings one label leaves there reach the next measurement.
 */
#include "engine/ui/texts/label.h"

#include <fmt/format.h>

#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/texts/utf8.h"
#include "engine/ui/texts/localization.h"
#include "engine/ui/texts/localized_text.h"
#include "tests/stepping.h"
#include "tests/ui_stage.h"

using namespace engine;

namespace {

// The fixed font: at size 20, Latin letters are 10 wide and Chinese characters 20.
class LabelTest : public testing::Test {
 protected:
  Label& label(const char* text, Label::Overflow overflow, int width, int height) {
    auto& label = stage.root.addChild("label").add<Label>();
    label.setText(text);
    label.setOverflow(overflow);
    label.setSize(width, height);
    return label;
  }
  UiStage stage;
};

TEST_F(LabelTest, BreaksLinesWhereReadersExpectIt) {
  // At a width of 55, "hi 你" takes 30 + 20 = 50; one more character would make 70, so 好 moves
  // down.
  struct Case {
    const char* text;
    int width;
    const char* shown;
  } cases[] = {
      {"one two three", 80, "one two|three"},
      {"one two  ", 70, "one two  "},  // blanks may hang over the edge
      {"extraordinary", 50, "extra|ordin|ary"},
      {"到处都是字", 45, "到处|都是|字"},
      {"hi 你好", 55, "hi 你|好"},
      {"a\n\nb", 100, "a||b"},
      {"[ff0000]red[-] [b]bold[-] [x] [12345]", 500, "red bold [x] [12345]"},
      {"[ff0000aa]一二[-]三", 40, "一二|三"},
      {"", 100, ""},
  };
  for (auto& each : cases) {
    std::string shown = label(each.text, Label::Overflow::resizeHeight, each.width, 20).shownText();
    std::replace(shown.begin(), shown.end(), '\n', '|');
    EXPECT_EQ(shown, each.shown);
  }
  EXPECT_EQ(the<Log>().lines().size(), 0u);
}

TEST_F(LabelTest, OverflowDecidesWhoGivesWay) {
  const char* text = "一二三 四五六 七八九";  // 3 × 70 wide without the last blank
  // Within 100, "一二三 四" takes 60 + 10 + 20 = 90, so the whole text needs three lines, 60 high. A
  // clamped height of 50 has room for two of them. Shrinking to one line halves the size, since
  // 200 has to fit into 100.
  struct Case {
    Label::Overflow overflow;
    int maxLines;
    glm::ivec2 size, printed;
  } cases[] = {
      {Label::Overflow::shrink, 0, {100, 30}, {97, 30}},  // two lines at a size of 15
      {Label::Overflow::shrink, 1, {100, 30}, {100, 10}},       {Label::Overflow::clamp, 0, {100, 50}, {90, 40}},
      {Label::Overflow::resizeFreely, 0, {200, 20}, {200, 20}}, {Label::Overflow::resizeHeight, 0, {100, 60}, {90, 60}},
      {Label::Overflow::resizeHeight, 2, {100, 40}, {90, 40}},
  };
  EXPECT_EQ(label("a\nb\nc", Label::Overflow::shrink, 100, 60).printedSize(), glm::vec2(10, 60));
  auto& oneLine = label("a\nb", Label::Overflow::shrink, 100, 60);
  oneLine.setMaxLines(1);
  EXPECT_EQ(oneLine.printedSize(), glm::vec2(10, 20));
  for (auto& each : cases) {
    auto& it = label(text, each.overflow, 100, each.overflow == Label::Overflow::clamp ? 50 : 30);
    it.setMaxLines(each.maxLines);
    EXPECT_EQ(glm::ivec2(it.width(), it.height()), each.size) << int(each.overflow) << " " << each.maxLines;
    // The cast cuts off fractions: at a size of 15 a line is 45 + 7.5 + 45 = 97.5 wide and
    // compares as 97.
    EXPECT_EQ(glm::ivec2(it.printedSize()), each.printed) << int(each.overflow) << " " << each.maxLines;
  }
}

TEST_F(LabelTest, MeasuresWithTheSettingsThatTheLastLabelLeft) {
  Font font;
  font.setAdvance('A', 12);
  font.setAdvance('V', 12);
  font.setAdvance('#', 9);
  font.setAdvance('1', 9);
  font.setKerning('A', 'V', -2);
  font.addSymbol({U"#1", "smile", 30});
  auto& it = label("AV#1", Label::Overflow::resizeHeight, 50, 20);
  it.setFont(&font);
  it.setFontSize(40);
  it.setSpacing({1, 5});
  // The size doubles the advances, and a line takes 40 + 5. AV is 46 wide and fits into 50; the
  // symbol goes to a second line, which makes 90.
  EXPECT_EQ(it.printedSize(), glm::vec2(60, 90)) << "the symbol stands below the letters";
  auto& shared = the<TextLayout>();
  // Kerning counts and spacing does not: (12 - 2) × 2 = 20.
  EXPECT_EQ(shared.advance('V', 'A'), 20);
  EXPECT_EQ(shared.advance('?', 'A'), 0);
  EXPECT_EQ(it.lastPrintedSize("AV#1A"), glm::vec2(25, 135));
  EXPECT_EQ(it.lastPrintedSize("[b]V[-]\nA", true), glm::vec2(25, 90));
  EXPECT_FALSE(shared.font);
}

TEST_F(LabelTest, TheFixedFontStays) {
  Label& text = label("text", Label::Overflow::resizeFreely, 0, 0);
  text.shareSettings();
  // Even with the shared font ended, the label must measure 11 letters × 10 = 110.
  the<Assets>().end(*the<TextLayout>().font);
  text.setText("longer text");
  passFrames();
  EXPECT_EQ(text.width(), 110);
}

TEST_F(LabelTest, BadTextsAreToldOnceAndShownAsFarAsPossible) {
  Font font;
  font.name = "small";
  font.setAdvance('a', 10);
  struct Case {
    const char *text, *shown, *told;
  } cases[] = {
      {"[ff0000]a", "a", "has marks that do not close"},
      {"a\xE4\xBD", "a", "is not UTF-8"},
      {"ab", "a", "The font \"small\" has no character \"b\" (U+0062)"},
      {"aba", "aa", nullptr},
  };
  for (auto& each : cases) {
    // A missing character is reported once for this font: "aba" logs nothing because "ab" came
    // before it, so the order of the rows matters.
    the<Log>().clear();
    auto& it = label(each.text, Label::Overflow::shrink, 100, 20);
    it.setFont(&font);
    EXPECT_EQ(it.shownText(), each.shown);
    it.setSize(90, 20);
    passFrames(2);
    EXPECT_EQ(the<Log>().lines().size(), each.told ? 1u : 0u) << each.text;
    EXPECT_TRUE(!each.told || the<Log>().has(each.told));
  }
}

TEST_F(LabelTest, LocalizedTextsFollowTheTable) {
  auto& it = label("", Label::Overflow::shrink, 100, 20);
  it.node().add<LocalizedText>().key = "101210";
  passFrames();
  EXPECT_EQ(it.text(), "101210");
  // Until the table has the key, the key itself is shown; a changed table takes effect with the
  // next frame.
  the<Localization>().texts = {{"101210", "确定"}};
  passFrames();
  EXPECT_EQ(it.text(), "确定");
}

}  // namespace
