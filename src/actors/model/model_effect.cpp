#include "actors/model/model_effect.h"

#include "core/tables/config_manager.h"
#include "core/timers/timer_jobs.h"
#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/scenes/template_asset.h"
#include "engine/stage/particle_system.h"
#include "ui/data_utils.h"

namespace client {

ModelEffect::ModelEffect(Listener loadCallback, Listener destroyCallback)
    : loadCallbackWithParam(std::move(loadCallback)), destroyCallback(std::move(destroyCallback)) {
  resType = ResourceType::FX;
}

int ModelEffect::setting(const char* key, int otherwise) const {
  return int(config_[key].toInteger().value_or(otherwise));
}

void ModelEffect::UpdateEffect(const std::string& modelPath, Node* parent, std::vector<std::string> hangPointPathArr) {
  modelParentTran_ = parent;
  config_ = the<ConfigManager>().table("effect")[fileName(modelPath)];
  hangPointPathArr_ = std::move(hangPointPathArr);
  if (hangPointPathArr_.empty()) hangPointPathArr_.emplace_back();
  Node* holder = setting("hang", onHangPoint) == inWorld ? &DataUtils::getThingGo() : parent;
  if (!UpdateModel(modelPath, holder, hangPointPathArr_.front()) && model()) return;
  ++plays_;
  SetActive(false);
  const int playDelay = setting("playDelay");
  playDelay < 1 ? Play() : startJob(playDelay, 1, Tick::to<&ModelEffect::Play>(this));
}

void ModelEffect::OnLoad(TemplateAsset& asset) {
  const Ref<Node> first = model();
  if (!InitModel(*first, hangPointPath())) return;
  for (size_t i = 1; i < hangPointPathArr_.size(); ++i) {
    Node* copy = makeCopy(asset);
    if (!copy) return;
    effectsObj_.emplace_back(copy);
    if (!InitModel(*copy, hangPointPathArr_[i])) return;
  }
  loadCallbackWithParam(this);
  if (first && isActive()) show();
}

void ModelEffect::UpdateRenderQueue(Node& model) {
  ModelObject::UpdateRenderQueue(model);
  if (!isUIModel || !setScalingMode) return;
  for (auto* particles : model.getBelow<ParticleSystem>(true)) particles->scaling = ParticleSystem::Scaling::hierarchy;
  for (auto* renderer : model.getBelow<ParticleRenderer>(true)) {
    if (renderer->mode == ParticleRenderer::Mode::stretch) renderer->node().setScale(glm::vec3(1));
  }
}

// Its time also runs while it loads: what comes later than its end isn't shown any more.
void ModelEffect::Play() {
  if (model()) {
    show();
  } else {
    SetActive(true);
  }
  if (const int playTime = setting("time"); playTime > 0) startJob(playTime, 1, Tick::to<&ModelEffect::played>(this));
}

void ModelEffect::show() {
  if (setting("hang", onHangPoint) != onHangPoint && modelParentTran_) {
    model()->setWorldPosition(modelParentTran_->worldPosition());
    model()->setWorldRotation(modelParentTran_->worldRotation());
  }
  SetActive(false);  // particles begin anew when they are switched on
  SetActive(true);
}

void ModelEffect::played() {
  if (setting("unloadType") != 0) return SetActive(false);
  const int play = plays_;
  destroyCallback(this);
  if (play == plays_) Unload();
}

void ModelEffect::Hide() {
  stopJob(Tick::to<&ModelEffect::Play>(this));
  SetActive(false);
}

void ModelEffect::SetActive(bool isActive) {
  ModelObject::SetActive(isActive);
  for (auto& copy : std::vector(effectsObj_)) {
    if (copy) copy->setActive(isActive);
  }
}

void ModelEffect::Unload() {
  stopJob(Tick::to<&ModelEffect::Play>(this));
  stopJob(Tick::to<&ModelEffect::played>(this));
  for (auto& copy : std::exchange(effectsObj_, {})) {
    if (copy) copy->destroy();
  }
  ModelObject::Unload();
}

void describe(Class<ModelEffect> c) {
  using Self = ModelEffect;
  c.base<ModelObject>()
      .constructor<Self::Listener, Self::Listener>()
      .method<&Self::UpdateEffect>("UpdateEffect")
      .method<&Self::Play>("Play")
      .method<[](Self& self, bool isActive) { isActive ? self.SetActive(true) : self.Hide(); }>("SetActive")
      .field<&Self::loadCallbackWithParam>("loadCallbackWithParam")
      .field<&Self::destroyCallback>("destroyCallback")
      .field<&Self::setScalingMode>("setScalingMode");
}

}  // namespace client
