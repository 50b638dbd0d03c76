/*
 * Keeps advances in pages that exist only where a character was set, kernings by pair, and symbols
 * by first character. The setters fill these tables; the const lookups give 0 or null for what
 * isn't there, and `reportMissing` remembers what it has logged.
 */
#include "engine/assets/font.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/texts/utf8.h"

namespace engine {
namespace {
// The previous character takes the upper 32 bits, so (A, B) and (B, A) get different keys.
uint64_t pairOf(char32_t previous, char32_t character) { return uint64_t(previous) << 32 | character; }
}  // namespace

void Font::setAdvance(char32_t character, float advance) {
  size_t page = character / pageSize;
  if (page >= pages_.size()) pages_.resize(page + 1);
  // U+4E00 is 19968: page 78, place 0. A new page is all zeros, which `advance` gives for
  // characters that were not set.
  if (!pages_[page]) pages_[page] = std::make_unique<std::array<float, pageSize>>();
  (*pages_[page])[character % pageSize] = advance;
}

void Font::setKerning(char32_t previous, char32_t character, float kerning) {
  kernings_[pairOf(previous, character)] = kerning;
}

float Font::kerning(char32_t previous, char32_t character) const {
  if (kernings_.empty() || !previous) return 0;
  auto found = kernings_.find(pairOf(previous, character));
  return found == kernings_.end() ? 0 : found->second;
}

void Font::addSymbol(FontSymbol symbol) {
  if (symbol.sequence.empty()) return;
  auto& all = symbols_[symbol.sequence[0]];
  // Inserting before the first shorter one keeps the longest first, and among equally long ones
  // the earliest added. `symbolAt` can therefore take the first match.
  auto shorter =
      std::find_if(all.begin(), all.end(), [&](auto& other) { return other.sequence.size() < symbol.sequence.size(); });
  all.insert(shorter, std::move(symbol));
}

const FontSymbol* Font::symbolAt(std::u32string_view text, size_t at) const {
  if (symbols_.empty()) return nullptr;
  auto found = symbols_.find(text[at]);
  if (found == symbols_.end()) return nullptr;
  for (auto& symbol : found->second) {
    if (text.substr(at).starts_with(symbol.sequence)) return &symbol;
  }
  return nullptr;
}

void Font::reportMissing(char32_t character) {
  if (!reported_.insert(character).second) return;
  logWarning("The font \"{}\" has no character \"{}\" (U+{:04X})", name, toUtf8({&character, 1}), uint32_t(character));
}

void describe(Class<Font> c) { c.base<Asset>().property<&Font::size>("size"); }

}  // namespace engine
