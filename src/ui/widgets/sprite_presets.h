#pragma once
#include "engine/ui/sprite.h"

namespace client {
using namespace engine;

// Sprites of one type from the beginning.
struct UISlicedSprite : Sprite {
  UISlicedSprite() { type = Type::sliced; }
};
struct UIFilledSprite : Sprite {
  UIFilledSprite() { type = Type::filled; }
};
void describe(Class<UISlicedSprite> c);
void describe(Class<UIFilledSprite> c);

}  // namespace client
