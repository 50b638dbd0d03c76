#include "engine/ui/widgets/sprite.h"

#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/values/value_forms.h"

namespace engine {

void Sprite::setAtlas(Atlas* atlas) {
  if (atlas_ == atlas) return;
  atlas_ = atlas;
  known_ = false;
  changed();
}

void Sprite::setSpriteName(std::string name) {
  if (name == spriteName_) return;
  spriteName_ = std::move(name);
  known_ = false;
  changed();
}

const AtlasSprite* Sprite::sprite() const {
  if (!atlas_ || spriteName_.empty()) return nullptr;
  if (!known_) {
    known_ = true;
    sprite_ = atlas_->find(spriteName_);
    if (!sprite_) logWarning("The atlas \"{}\" has no sprite \"{}\"", atlas_->name, spriteName_);
  }
  return sprite_;
}

glm::ivec2 Sprite::pictureSize() const {
  return sprite() ? glm::ivec2(sprite()->width, sprite()->height) : glm::ivec2(0);
}

void describe(Class<Sprite> c) {
  c.base<Picture>()
      .property<&Sprite::atlas, &Sprite::setAtlas>("atlas")
      .property<&Sprite::spriteName, &Sprite::setSpriteName>("spriteName");
}

}  // namespace engine
