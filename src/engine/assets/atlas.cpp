#include "engine/assets/atlas.h"

#include "engine/classes/class.h"

namespace engine {

const AtlasSprite* Atlas::find(std::string_view spriteName) const {
  auto found = sprites_.find(spriteName);
  return found == sprites_.end() ? nullptr : &found->second;
}

void describe(Class<Atlas> c) {
  c.base<Asset>()
      .property<&Atlas::texture>("texture")
      .method<[](const Atlas& atlas, const std::string& sprite) { return atlas.find(sprite) != nullptr; }>("has");
}

}  // namespace engine
