#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/assets/atlas.h"

namespace engine {

// A character sequence that a font draws as one picture, like an emoticon.
struct FontSymbol {
  std::u32string sequence;
  std::string spriteName;
  float advance = 0;
};

// A font of ready pictures. All measures hold at its own size.
class Font : public Asset {
 public:
  int size = 20;  // also the height of a line
  Ref<Atlas> atlas;

  void setAdvance(char32_t character, float advance);
  void setKerning(char32_t previous, char32_t character, float kerning);
  void addSymbol(FontSymbol symbol);

  float advance(char32_t character) const {  // 0 when the font lacks it
    size_t page = character / pageSize;
    return page < pages_.size() && pages_[page] ? (*pages_[page])[character % pageSize] : 0;
  }
  // By how much more than their advance the two stand apart.
  float kerning(char32_t previous, char32_t character) const;
  // The longest symbol that begins here, or null.
  const FontSymbol* symbolAt(std::u32string_view text, size_t at) const;
  void reportMissing(char32_t character);  // logs each missing character once

 private:
  static constexpr size_t pageSize = 256;
  std::vector<std::unique_ptr<std::array<float, pageSize>>> pages_;
  struct PairHash {
    size_t operator()(uint64_t pair) const { return TextHash()({reinterpret_cast<const char*>(&pair), sizeof pair}); }
  };
  std::unordered_map<uint64_t, float, PairHash> kernings_;
  std::unordered_map<char32_t, std::vector<FontSymbol>> symbols_;  // by their first character, longest first
  std::set<char32_t> reported_;
};

void describe(Class<Font> c);

}  // namespace engine
