#include "world/camera/passthough_effect.h"

#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "engine/frame/time.h"
#include "resources/resource_manager.h"

namespace client {

void PostEffectBase::SetShader(const std::string& path) { shader_ = ResourceManager::Instance().LoadShader(path); }

Material* PostEffectBase::material() {
  if (!material_ && shader_ && shader_->supported) material_ = std::make_shared<Material>(shader_.get());
  return material_.get();
}

void PassthoughEffect::onEnable() {
  waveStartTime_ = the<Time>().game;
  const Json common = the<ConfigManager>().table("common");
  distanceFactor = floatIn(common["QuickEffectDistanceFactor"]);
  waveWidth = floatIn(common["QuickEffectWaveWith"]);
  waveSpeed = floatIn(common["QuickEffectWaveSpeed"]);
}

void PassthoughEffect::onImage(RenderTexture& source, RenderTexture& destination) {
  constexpr float seconds = 3;
  const auto elapsed = float(the<Time>().game - waveStartTime_);
  Material* ripple = material();
  if (ripple) {
    ripple->set("_distanceFactor", distanceFactor);
    ripple->set("_timeFactor", timeFactor);
    ripple->set("_totalFactor", totalFactor);
    ripple->set("_waveWidth", waveWidth);
    ripple->set("_curWaveDis", elapsed * waveSpeed);
  }
  the<Graphics>().blit(source, destination, ripple);
  if (elapsed > seconds) destroy();
}

}  // namespace client
