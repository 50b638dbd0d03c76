#pragma once
#include <memory>
#include <string>

#include "engine/scenes/component.h"
#include "engine/stage/graphics.h"

namespace client {

// An image effect that draws through one material.
class PostEffectBase : public Component, public ImageEffect {
 public:
  void SetShader(const std::string& path);
  Material* material();  // made at the first use; null while the shader is missing or unsupported

 private:
  Ref<Shader> shader_;
  std::shared_ptr<Material> material_;
};

// The ripple that spreads over the view on the way into and out of a quick dungeon. It destroys itself after 3 s.
class PassthoughEffect : public PostEffectBase {
 public:
  float distanceFactor = 17;
  float timeFactor = -30;
  float totalFactor = 1;
  float waveWidth = 0.75f;
  float waveSpeed = 0.6f;

  void onEnable() override;
  void onImage(RenderTexture& source, RenderTexture& destination) override;

 private:
  double waveStartTime_ = 0;
};

}  // namespace client
