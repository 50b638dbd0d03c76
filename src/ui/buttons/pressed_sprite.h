#pragma once
#include <string>
#include <string_view>

#include "engine/scenes/component.h"
#include "engine/scenes/node.h"
#include "engine/ui/touches/pointer_listener.h"
#include "engine/ui/widgets/sprite.h"

namespace client {

// Shows another sprite while a finger is on its node. No test: the templates of windows know it by this name.
class ImageButtonTest : public Component, public PointerListener {
 public:
  Ref<Sprite> target;  // none: the first sprite on the node or below
  std::string normalSprite, hoverSprite, pressedSprite;

  // Takes the sprites of a style for these states. What the style lacks stays as it is.
  void wear(std::string_view style, const char* normal, const char* hover, const char* pressed);

  void onStart() override;
  void onHover(bool over) override { show(over ? hoverSprite : normalSprite); }
  void onPress(bool down) override { show(down ? pressedSprite : normalSprite); }

 private:
  void show(const std::string& sprite) {
    if (target) target->setSpriteName(sprite);
  }
};
void describe(Class<ImageButtonTest> c);

}  // namespace client
