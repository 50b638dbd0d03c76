#pragma once
#include "engine/ui/widgets/sprite.h"

namespace client {

// Sprites that begin with another type than the simple one.
struct UISlicedSprite : Sprite {
  UISlicedSprite() { type = Type::sliced; }
};
struct UIFilledSprite : Sprite {
  UIFilledSprite() { type = Type::filled; }
};
void describe(Class<UISlicedSprite> c);
void describe(Class<UIFilledSprite> c);

}  // namespace client
