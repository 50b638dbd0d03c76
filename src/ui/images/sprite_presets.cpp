#include "ui/images/sprite_presets.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<UISlicedSprite> c) { c.base<Sprite>(); }

void describe(Class<UIFilledSprite> c) { c.base<Sprite>(); }

}  // namespace client
