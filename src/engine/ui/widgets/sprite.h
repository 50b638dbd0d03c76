#pragma once
#include <string>

#include "engine/assets/atlas.h"
#include "engine/ui/widgets/picture.h"

namespace engine {

// Shows a picture from an atlas.
class Sprite : public Picture {
 public:
  Atlas* atlas() const { return atlas_.get(); }
  void setAtlas(Atlas* atlas);
  const std::string& spriteName() const { return spriteName_; }
  void setSpriteName(std::string name);
  const AtlasSprite* sprite() const;  // null when the atlas lacks it

  glm::ivec2 pictureSize() const override;
  Asset* source() const override { return sprite() ? atlas_.get() : nullptr; }

 private:
  Ref<Atlas> atlas_;
  std::string spriteName_;
  mutable const AtlasSprite* sprite_ = nullptr;
  mutable bool known_ = false;  // whether sprite_ holds for the present atlas and name
};

void describe(Class<Sprite> c);

}  // namespace engine
