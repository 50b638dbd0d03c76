#include "ui/buttons/pressed_sprite.h"

#include "engine/classes/class.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "ui/skin/style.h"

namespace client {

void ImageButtonTest::wear(std::string_view style, const char* normal, const char* hover, const char* pressed) {
  auto& skins = the<Style>();
  if (auto* sprite = skins.spriteOf(style, normal)) normalSprite = *sprite;
  if (auto* sprite = skins.spriteOf(style, hover)) hoverSprite = *sprite;
  if (auto* sprite = skins.spriteOf(style, pressed)) pressedSprite = *sprite;
}

void ImageButtonTest::onStart() {
  if (target) return;
  auto sprites = node().getBelow<Sprite>(true);
  if (!sprites.empty()) target = sprites.front();
}

void describe(Class<ImageButtonTest> c) {
  c.base<Component>()
      .field<&ImageButtonTest::target>("target")
      .field<&ImageButtonTest::normalSprite>("normalSprite")
      .field<&ImageButtonTest::hoverSprite>("hoverSprite")
      .field<&ImageButtonTest::pressedSprite>("pressedSprite");
}

}  // namespace client
