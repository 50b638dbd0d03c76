#include "world/camera/radial_blur.h"

#include <algorithm>

#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"

namespace client {
namespace {

Json radialOf(const std::string& radialId) { return the<ConfigManager>().table("newGuard")["radials"][radialId]; }

RadialsData blurStepOf(const Json& row) {
  RadialsData step{.delay = intIn(row["delay"]), .time = intIn(row["time"])};
  if (!row["dist"].isNull()) step.dist = floatIn(row["dist"]);
  if (!row["strength"].isNull()) step.strength = floatIn(row["strength"]);
  if (!row["text_scale"].isNull()) step.textScale = std::max(intIn(row["text_scale"]), 1);
  return step;
}

}  // namespace

RadialBlur* RadialBlur::Show(const std::string& radialId, Node* defaultCameraParent) {
  Camera* camera = getCamera(radialId, defaultCameraParent);
  if (!camera) return nullptr;
  auto& blur = camera->node().getOrAdd<RadialBlur>();
  blur.SetRadialId(radialId);
  return &blur;
}

void RadialBlur::Hide(const std::string& radialId, Node* defaultCameraParent) {
  Camera* camera = getCamera(radialId, defaultCameraParent);
  if (auto* blur = camera ? camera->node().get<RadialBlur>() : nullptr) blur->destroy();  // its jobs end with it
}

Camera* RadialBlur::getCamera(const std::string& radialId, Node* defaultCameraParent) {
  const std::string path = radialId.empty() ? "" : radialOf(radialId)["camera"].toText();
  const Node* named = path.empty() ? nullptr : the<Scenes>().find(path);
  if (Camera* camera = named ? named->get<Camera>() : nullptr) return camera;
  const auto below = defaultCameraParent ? defaultCameraParent->getBelow<Camera>() : std::vector<Camera*>();
  return below.empty() ? nullptr : below.front();
}

// ---- the steps

void RadialBlur::onStart() {
  if (Shader* shader = the<Assets>().shader("myShader/RadialBlur")) material_ = std::make_shared<Material>(shader);
  setEnabled(false);
  isInit_ = the<Graphics>().supportsImageEffects;
  if (isAsked_) onNext();
}

void RadialBlur::SetRadialId(const std::string& radialId) {
  ClearData();
  if (!radialId.empty()) {
    const Json order = radialOf(radialId)["order"];
    for (const Json& row : order.items()) steps_.push_back(blurStepOf(row));
    if (steps_.empty()) return logInfo("radial blur radialId is null or size zero. radialId:{}", radialId);
  }
  isAsked_ = true;
  onNext();
}

void RadialBlur::ClearData() {
  if (isInit_) setEnabled(false);
  FrameTimer& timer = FrameTimerManager::frames();
  timer.remove(Tick::to<&RadialBlur::onOpen>(this));
  timer.remove(Tick::to<&RadialBlur::onOver>(this));
  steps_.clear();
  currIndex_ = 0;
  isAsked_ = false;
}

void RadialBlur::onNext() {
  if (!isInit_) return;
  setEnabled(steps_.empty());
  if (steps_.empty()) return;
  const int delay = steps_[currIndex_].delay;
  if (delay < 1) return onOpen();
  FrameTimerManager::frames().add(delay, 1, Tick::to<&RadialBlur::onOpen>(this));
}

void RadialBlur::onOpen() {
  shown_ = steps_[currIndex_];
  setEnabled(true);
  FrameTimerManager::frames().add(shown_.time, 1, Tick::to<&RadialBlur::onOver>(this));
}

void RadialBlur::onOver() { ++currIndex_ < steps_.size() ? onNext() : ClearData(); }

// ---- drawing

void RadialBlur::onImage(RenderTexture& source, RenderTexture& destination) {
  auto& graphics = the<Graphics>();
  if (!material_ || shown_.dist == 0 || shown_.strength == 0) return graphics.blit(source, destination);
  material_->set("_fSampleDist", shown_.dist);
  material_->set("_fSampleStrength", shown_.strength);
  const int width = std::max(source.width / shown_.textScale, 1),
            height = std::max(source.height / shown_.textScale, 1);
  RenderTexture reduced(width, height), blurred(width, height);
  graphics.blit(source, reduced);
  graphics.blit(reduced, blurred, material_.get(), 0);
  material_->set("_BlurTex", Ref<Texture>(&blurred));
  graphics.blit(source, destination, material_.get(), 1);
}

}  // namespace client
