#pragma once
#include <string>
#include <string_view>

#include "engine/assets/asset.h"
#include "engine/assets/texture.h"
#include "engine/texts/string_map.h"

namespace engine {

// One picture of an atlas: its place in the texture, counted from the upper left corner, in pixels.
struct AtlasSprite {
  int x = 0, y = 0, width = 0, height = 0;
  int left = 0, right = 0, top = 0, bottom = 0;  // the border: what keeps its size when the rest is stretched
  bool hasBorder() const { return left || right || top || bottom; }
};

// Many small pictures in one texture, found by name.
class Atlas : public Asset {
 public:
  Ref<Texture> texture;

  void set(std::string spriteName, const AtlasSprite& sprite) { sprites_[std::move(spriteName)] = sprite; }
  // Null when there is no such picture. The pointer holds for as long as the atlas lives.
  const AtlasSprite* find(std::string_view spriteName) const;
  const auto& sprites() const { return sprites_; }

 private:
  StringMap<AtlasSprite> sprites_;
};

void describe(Class<Atlas> c);

}  // namespace engine
