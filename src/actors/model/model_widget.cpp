#include "actors/model/model_widget.h"

#include <algorithm>

#include "actors/model/animation_listener.h"
#include "actors/model/model_effect.h"
#include "actors/model/utils.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/stage/animator.h"
#include "records/things/an_const.h"

namespace client {

bool ModelWidget::UpdateModel(const std::string& modelPath, Node* parent, const std::string& hangPointField,
                              const std::string& defaultModelPath) {
  return ModelObject::UpdateModel(modelPath, parent, Utils::GetHangPointPath(hangPointField), defaultModelPath);
}

void ModelWidget::OnLoad(TemplateAsset& asset) {
  ModelObject::OnLoad(asset);
  if (!model()) return;
  if (actionType != AnConst::Wait || actionTypeIdx != 1) RefreshAction();
  if (!effectInfoTable_.isNone()) UpdateEffect(std::exchange(effectInfoTable_, {}));
}

void ModelWidget::Unload() {
  if (isUIModel) {
    actionType = actionID_ = AnConst::Wait;
    actionTypeIdx = 1;
  }
  animator_ = nullptr;
  animationListener_ = nullptr;
  const auto self = share(this);
  ModelObject::Unload();
  dropEffects();
}

// ---- actions

void ModelWidget::SetAction(int actionType, int actionTypeIdx, bool force, float speed) {
  if (actionType == this->actionType && actionTypeIdx == this->actionTypeIdx && !force) return;
  this->actionType = actionType;
  this->actionTypeIdx = actionTypeIdx;
  if (!model()) return;
  if (!animator_) animator_ = model()->get<Animator>();
  if (!animator_) return logError("模型身上找不到Animator组件:{}", modelPath());
  if (!animationListener_) {
    animationListener_ = &model()->add<AnimationListener>();
    animationListener_->SetModel(this);
  }
  if (!model()->activeInHierarchy()) return;  // the listener asks again when it is switched on

  actionID_ = int(actionType + (actionTypeIdx > 1 ? actionTypeIdx * int64_t(1000) : 0));
  animator_->setAction(actionID_);
  if (speed != 1) animator_->setSpeed(speed);
}

// ---- effects

ModelEffect& ModelWidget::makeEffect(const std::string& effectName, ModelEffect::Listener loaded) {
  auto effect = std::make_shared<ModelEffect>(
      std::move(loaded), ModelEffect::Listener(this, [this](ModelEffect* played) { UnloadEffect(played); }));
  AddEffect(effectName, *effect);
  return *effect;
}

void ModelWidget::AddEffect(const std::string& effectName, ModelEffect& fxObj) {
  fxObj.isUIModel = isUIModel;
  fxObj.setScalingMode = setScalingMode;
  auto replaced = std::exchange(effects_[effectName], share(&fxObj));
  if (replaced && replaced.get() != &fxObj) replaced->Unload();
}

void ModelWidget::UpdateEffect(const Value& effectInfoTable) {
  if (!model()) {
    effectInfoTable_ = effectInfoTable;
    return;
  }
  for (const Value& entry : effectInfoTable.toList().value_or(Value::List())) {
    const auto texts = entry.to<std::vector<std::string>>();
    if (!texts || texts->empty()) return logError("配置表格式错误!");
    const std::string& path = texts->front();
    if (HasEffect(path)) continue;
    const HangPoints hangPoints(texts->begin() + 1, texts->begin() + std::min<size_t>(texts->size(), 3));
    makeEffect(path).UpdateEffect(path, model(), hangPoints);
  }
}

void ModelWidget::UpdateEffect(const std::map<std::string, HangPoints>& effectInfoDic, ModelEffect::Listener callback) {
  if (!model()) return logError("模型未加载,无法更新模型特效");
  for (const auto& [path, hangPoints] : effectInfoDic) {
    if (!HasEffect(path)) makeEffect(path, callback).UpdateEffect(path, model(), hangPoints);
  }
}

ModelEffect* ModelWidget::PlayEffect(const std::string& effectPath, Node* parent, HangPoints hangPointPath) {
  return PlayEffect(effectPath, effectPath, parent, std::move(hangPointPath));
}

ModelEffect* ModelWidget::PlayEffect(const std::string& effectPath, const std::string& effectName, Node* parent,
                                     HangPoints hangPointPath) {
  if (!model()) return nullptr;
  ModelEffect* effect = GetEffect(effectName);
  if (effect && effect->model() && effect->modelPath() == effectPath) {
    effect->Play();
    return effect;
  }
  if (!effect) effect = &makeEffect(effectName);
  effect->UpdateEffect(effectPath, parent ? parent : model(), std::move(hangPointPath));
  return effect;
}

ModelEffect* ModelWidget::GetEffect(const std::string& effectName) const {
  auto found = effects_.find(effectName);
  return found == effects_.end() ? nullptr : found->second.get();
}

bool ModelWidget::isHiddenEffect(const Node& part) const {
  return std::ranges::any_of(
      effects_, [&](const auto& entry) { return entry.second->model() == &part && !entry.second->isActive(); });
}

// Takes an effect off the list that waits for the model.
void ModelWidget::forgetWaiting(const std::string& effectName) {
  if (effectInfoTable_.isNone()) return;
  auto entries = effectInfoTable_.toList().value_or(Value::List());
  std::erase_if(entries, [&](const Value& entry) {
    const auto texts = entry.to<std::vector<std::string>>();
    return texts && !texts->empty() && texts->front() == effectName;
  });
  effectInfoTable_ = std::move(entries);
}

void ModelWidget::HideEffect(const std::string& effectName) {
  forgetWaiting(effectName);
  if (ModelEffect* effect = GetEffect(effectName)) effect->Hide();
}

void ModelWidget::UnloadEffect(const std::string& effectName) {
  forgetWaiting(effectName);
  if (auto entry = effects_.extract(effectName)) entry.mapped()->Unload();
}

void ModelWidget::UnloadEffect(ModelEffect* fxObj) {
  auto found = std::find_if(effects_.begin(), effects_.end(), [&](auto& entry) { return entry.second.get() == fxObj; });
  if (found != effects_.end()) effects_.extract(found).mapped()->Unload();
}

void ModelWidget::UnloadEffects() {
  effectInfoTable_ = {};
  dropEffects();
}

void ModelWidget::dropEffects() {
  for (auto& [name, effect] : std::exchange(effects_, {})) effect->Unload();
}

void describe(Class<ModelWidget> c) {
  using Self = ModelWidget;
  using HangPoints = Self::HangPoints;
  using Text = const std::string&;
  c.base<ModelObject>()
      .constructor<Callback<void()>>()
      .method<&Self::RefreshAction>("OnEnable")
      .method<&Self::RefreshAction>("RefreshAction")
      .method<[](Self& self, int type, std::optional<int> index, bool force, std::optional<float> speed) {
        self.SetAction(type, index.value_or(1), force, speed.value_or(1));
      }>("SetAction")
      .method<[](Self& self, const Value& list) { self.UpdateEffect(list); },
              [](Self& self, const std::map<std::string, HangPoints>& effects, ModelEffect::Listener loaded) {
                self.UpdateEffect(effects, std::move(loaded));
              }>("UpdateEffect")
      .method<[](Self& self, Text path, Node* parent, HangPoints at) { return self.PlayEffect(path, parent, at); },
              [](Self& self, Text path, Node* parent, Text at) { return self.PlayEffect(path, parent, {at}); },
              [](Self& self, Text path, Text name, Node* parent, HangPoints at) {
                return self.PlayEffect(path, name, parent, at);
              },
              [](Self& self, Text path, Text name, Node* parent, Text at) {
                return self.PlayEffect(path, name, parent, {at});
              }>("PlayEffect")
      .method<&Self::AddEffect>("AddEffect")
      .method<&Self::HideEffect>("HideEffect")
      .method<&Self::GetEffect>("GetEffect")
      .method<&Self::HasEffect>("HasEffect")
      .method<&Self::UnloadEffects, [](Self& self, ModelEffect& effect) { self.UnloadEffect(&effect); },
              [](Self& self, Text name) { self.UnloadEffect(name); }>("UnloadEffect")
      .field<&Self::actionType>("actionType")
      .field<&Self::actionTypeIdx>("actionTypeIdx")
      .field<&Self::setScalingMode>("setScalingMode")
      .property<&Self::animator>("animator")
      .property<&Self::actionID>("actionID")
      .property<&Self::animationListener>("animationListener");
}

}  // namespace client
