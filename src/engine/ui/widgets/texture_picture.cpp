#include "engine/ui/widgets/texture_picture.h"

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {

void describe(Class<TexturePicture> c) {
  c.base<Picture>()
      .property<&TexturePicture::texture, &TexturePicture::setTexture>("texture")
      .field<&TexturePicture::shader>("shader")
      .field<&TexturePicture::border>("border")
      .field<&TexturePicture::textureArea>("textureArea");
}

}  // namespace engine
