#include "engine/assets/atlas.h"

namespace engine {

const AtlasSprite* Atlas::find(std::string_view spriteName) const {
  auto found = sprites_.find(spriteName);
  return found == sprites_.end() ? nullptr : &found->second;
}

}  // namespace engine
