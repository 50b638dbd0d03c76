#pragma once
#include <glm/vec4.hpp>

#include "engine/assets/shader.h"
#include "engine/assets/texture.h"
#include "engine/ui/widgets/picture.h"

namespace engine {

// Shows a texture of its own, with a shader.
class TexturePicture : public Picture {
 public:
  Ref<Shader> shader;
  glm::vec4 border{0};                // left, bottom, right, top
  glm::vec4 textureArea{0, 0, 1, 1};  // the part that is shown: lower left corner and size, as parts of the whole

  Texture* texture() const { return texture_.get(); }
  void setTexture(Texture* texture) {
    texture_ = texture;
    changed();
  }

  glm::ivec2 pictureSize() const override {
    return texture_ ? glm::ivec2(texture_->width, texture_->height) : glm::ivec2(0);
  }
  Asset* source() const override { return texture_.get(); }

 private:
  Ref<Texture> texture_;
};

void describe(Class<TexturePicture> c);

}  // namespace engine
