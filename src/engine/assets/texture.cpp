#include "engine/assets/texture.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<Texture> c) {
  c.base<Asset>()
      .property<[](const Texture& texture) { return texture.width; }>("width")
      .property<[](const Texture& texture) { return texture.height; }>("height");
}

}  // namespace engine
