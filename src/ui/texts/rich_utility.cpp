#include "ui/texts/rich_utility.h"

#include "engine/objects/services.h"
#include "engine/texts/split.h"
#include "engine/texts/utf8.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/texts/text_layout.h"

namespace client {
namespace {

std::u32string printed(const std::string& text) {
  std::u32string characters = toCharacters(text);
  return the<TextLayout>().marks ? TextLayout::withoutMarks(characters) : characters;
}

}  // namespace

float RichUtility::CustomCalculatePrintedSize(const std::string& text) {
  auto& layout = the<TextLayout>();
  float width = 0;
  char32_t previous = 0;
  for (char32_t character : printed(text)) {
    float advance = character < ' ' ? 0 : layout.advance(character, previous);
    if (advance == 0) continue;
    width += advance + layout.spacing;
    previous = character;
  }
  return previous ? width - layout.spacing : 0;
}

std::vector<std::string> RichUtility::GetAllLine(std::string text) {
  if (text.empty()) return {};
  for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
  return split(text, '\n');
}

RichUtility::Pieces RichUtility::GatTextByLength(Label& label, const std::string& text, int curLineMaxLength,
                                                 int maxLength) {
  if (text.empty()) return {{text}, true};
  label.shareSettings();
  auto& layout = the<TextLayout>();
  const std::u32string characters = printed(text);
  Pieces pieces{{}, true};
  float limit = float(curLineMaxLength);
  if (!characters.empty() && characters[0] >= ' ' && layout.advance(characters[0], 0) > limit) {
    pieces.continueLine = false;
    limit = float(maxLength);
  }
  size_t start = 0;
  float width = 0;
  char32_t previous = 0;
  for (size_t i = 0; i < characters.size(); ++i) {
    float advance = characters[i] < ' ' ? 0 : layout.advance(characters[i], previous);
    if (advance == 0) continue;
    if (width + advance <= limit) {
      width += advance + layout.spacing;
      previous = characters[i];
      continue;
    }
    const size_t end = std::max(i, start + 1);  // one character at least, however wide
    pieces.texts.push_back(toUtf8(std::u32string_view(characters).substr(start, end - start)));
    start = end;
    i = end - 1;
    limit = float(maxLength);
    width = 0;
    previous = 0;
  }
  if (start < characters.size()) pieces.texts.push_back(toUtf8(std::u32string_view(characters).substr(start)));
  return pieces;
}

namespace {

// The scripts get two results.
struct CutForScripts : Function {
  Value::List call(std::span<const Value> given) override {
    if (given.size() < 4) throw std::invalid_argument("GatTextByLength needs a label, a text and two lengths");
    auto* label = given[0].as<Label*>();
    if (!label) throw std::invalid_argument("GatTextByLength needs a label");
    auto text = given[1].isNone() ? std::string() : given[1].as<std::string>();
    auto pieces = RichUtility::GatTextByLength(*label, text, given[2].as<int>(), given[3].as<int>());
    return {pieces.texts, pieces.continueLine};
  }
};

}  // namespace

void describe(Class<RichUtility> c) {
  c.classMethod<&RichUtility::CustomCalculatePrintedSize>("CustomCalculatePrintedSize")
      .classMethod<&RichUtility::GetAllLine>("GetAllLine")
      .constant("GatTextByLength", std::make_shared<CutForScripts>());
}

}  // namespace client
