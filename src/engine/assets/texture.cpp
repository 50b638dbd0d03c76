/*
 * Describes both kinds of texture for the scripts, which can read the size but set only the wrap,
 * the filter and the depth bits.
 */
#include "engine/assets/texture.h"

#include <algorithm>

#include "engine/classes/class.h"

namespace engine {

void describe(Class<Texture> c) {
  c.base<Asset>()
      .property<&Texture::width>("width")
      .property<&Texture::height>("height")
      .field<&Texture::wrap>("wrap")
      .field<&Texture::filter>("filter")
      .enumeration<Texture::Wrap>("Wrap")
      .enumeration<Texture::Filter>("Filter");
}

// A size of 0 by -5 becomes 1 by 1. `pixels` stays empty.
RenderTexture::RenderTexture(int newWidth, int newHeight, int depthBits) : depthBits(depthBits) {
  width = std::max(newWidth, 1);
  height = std::max(newHeight, 1);
}

void describe(Class<RenderTexture> c) { c.base<Texture>().field<&RenderTexture::depthBits>("depthBits"); }

}  // namespace engine
