/*
 * Ties a record to what the scene shows of it: a root node, a model under it, and a collider,
 * title and effects that follow once the model has arrived. `LoadModel` makes the root and asks
 * for the model, `OnLoad` finishes the object, and `dispose` takes all of it away so that a later
 * `LoadModel` may start again. The position lives in the record, in `_currentPoint` and in the
 * root, and `setTitlePoint` keeps the three in step. `life_` and `registeredId_` together decide
 * whether the object is gone and its script functions can be let go.
 */
#include "actors/things/thing_player.h"

#include <cmath>
#include <stdexcept>

#include "actors/model/utils.h"
#include "combat/effects/effect_manager.h"
#include "core/hub/app_facade.h"
#include "core/texts/text_tween_define.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/rotation.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "engine/ui/texts/label.h"
#include "engine/values/value_forms.h"
#include "paths/math_util.h"
#include "records/role/fu_ben_util.h"
#include "records/things/an_data.h"
#include "records/things/monster_type.h"
#include "records/things/player_data.h"
#include "records/things/script_hooks.h"
#include "ui/data_utils.h"
#include "world/direction_2d.h"
#include "world/registry/thing_util.h"

namespace client {

// The parent is read only when a root is made, so a script that sets another one later doesn't
// move a root that already exists.
ThingPlayer::ThingPlayer(Callback<void()> loadCallback)
    : ModelWidget(std::move(loadCallback)), parent(&DataUtils::getThingGo()) {}

void ThingPlayer::init() {
  takeHooks();
  play();
}

void ThingPlayer::play() {
  if (!isUIModel) startJob(1, 0, Tick::to<&ThingPlayer::frameScript>(this));
}

void ThingPlayer::stop() { stopJob(Tick::to<&ThingPlayer::frameScript>(this)); }

// ---- its record and its model

void ThingPlayer::InitData(std::shared_ptr<ThingData> data) {
  // A null record is refused here because `setData` reads the stored record right afterwards
  // without a check.
  if (!data) throw std::invalid_argument("a scene object needs a record");
  data_ = std::move(data);
}

void ThingPlayer::setData(std::shared_ptr<ThingData> data) {
  // The qualified call passes by any override of `InitData`, so this step does nothing but store.
  ThingPlayer::InitData(std::move(data));
  // A root that already stands keeps its place, even if the new record names another point.
  // Without a root the point is only noted, for `CreateRoot` to use.
  if (!modelRoot_) setTitlePoint(data_->px, data_->py, true);
}

void ThingPlayer::refreshModel() {
  if (data_ && modelPath() != data_->modelPath()) LoadModel();
}

void ThingPlayer::LoadModel() {
  // A script called during `tearDown` must not build a new root that nobody would remove. An
  // object that has left the registry for good stays away too, while one that was never registered
  // may load again after `dispose`.
  if (!data_ || life_ == Life::disposing || (gone() && wasRegistered_)) return;
  life_ = Life::present;  // also one that only the scripts know, like a model in a window
  // Has to come before `CreateRoot`, which refuses an object that is gone: a disposed,
  // unregistered one stops being gone here.
  noteWhetherGone();
  CreateRoot();
  UpdateModel(data_->modelPath(), modelRoot_ ? modelRoot_.get() : &DataUtils::getThingGo(), {},
              data_->defaultModelPath());
  // Asked after the call, so that the flag follows what the widget is really waiting for.
  isLoading_ = isWaiting();
}

void ThingPlayer::CreateRoot() {
  // A repeated call changes nothing, so each load may ask for the root.
  if (modelRoot_ || !data_ || gone() || !IsCreateRootObject()) return;
  modelRoot_ = &(parent ? *parent : DataUtils::getThingGo()).addChild(std::to_string(data_->roleId));
  modelRoot_->setWorldAngles({0, 0, 180});
  if (!rootHiddenBy_.empty()) modelRoot_->setActive(false);
  setTitlePoint(data_->px, data_->py, false);  // a script may have sent it off already
}

void ThingPlayer::OnLoad(TemplateAsset& asset) {
  const Ref<Node> arrived = model();  // until a script that is called on the way drops it
  ModelWidget::OnLoad(asset);
  isLoading_ = false;
  if (!arrived || !data_) return;
  // Holds the record for the rest of the load, even if a script swaps `data_` meanwhile.
  const auto data = data_;
  const auto* living = dynamic_cast<const AnData*>(data.get());
  const bool isMonster = living && data->kind == AnKind::MONSTER;

  // A model in a window keeps the scale and direction it came with.
  if (!isUIModel) {
    arrived->setScale(data->scale);
    setDirection(data->dir);
  }
  if (!data->effect.empty()) PlayEffect("modelFX/" + data->effect);
  initBoxCollider();
  initTitle();
  // The bar hangs from the title, so it can only be made after `initTitle`.
  if (data->isShowHp || (living && living->hideName) || (isMonster && living->monsterType == MonsterType::elite))
    initHpBar();
  isInitComplete = true;
  setData(data_);
  // `setData` and `initBody` are virtual and may drop the model, hence a check after each:
  // `showLeftTime` uses the model without asking.
  if (arrived) initBody();
  if (!arrived) return;

  if (isMonster && the<PlayerData>().sceneId() == FuBenUtil::FACTION_GUARD_SCENEID) showLeftTime();
  initBuff();
}

void ThingPlayer::OnError() {
  // Read before the base class handles the error, which may change the flag. It stays up only if a
  // load was running before and the widget still waits for one.
  const bool wasLoading = isLoading_;
  ModelWidget::OnError();
  isLoading_ = wasLoading && isWaiting();
}

void ThingPlayer::Unload() {
  isLoading_ = false;
  ModelWidget::Unload();
}

void ThingPlayer::initBuff() { the<EffectManager>().playBuffsOf(*this); }

// ---- where it is

void ThingPlayer::setTitlePoint(float px, float py, bool) {
  // A point with NaN or infinity changes nothing: record, `_currentPoint` and root keep the last
  // good one.
  if (!MathUtil::isFinite({px, py})) return logError("A scene object can't stand at ({}, {})", px, py);
  _currentPoint = {px, py};
  // A root that is made later takes its place from the record, so a move without a root must be
  // written there too.
  if (data_) {
    data_->px = px;
    data_->py = py;
  }
  placeRoot(_currentPoint);
}

void ThingPlayer::setPoint(glm::vec2& member, glm::vec2 point) {
  if (!MathUtil::isFinite(point)) return logError("({}, {}) is no point for a scene object", point.x, point.y);
  member = point;
}

void ThingPlayer::placeRoot(glm::vec2 point) {
  if (!modelRoot_) return;
  // The second coordinate of a point is the scene's z: (12, 30) becomes (12, 0, 30), and the next
  // call then puts the root on the ground.
  modelRoot_->setPosition({point.x, 0, point.y});
  Utils::SetGroundPostion(modelRoot_.get());
}

void ThingPlayer::standOnGround() { Utils::SetGroundPostion(modelRoot_.get()); }

glm::vec2 ThingPlayer::getCurrPos() const {
  return modelRoot_ ? glm::vec2(modelRoot_->position().x, modelRoot_->position().z) : _currentPoint;
}

void ThingPlayer::setDirection(float direction) {
  // Without a model the direction isn't remembered either; `OnLoad` takes it from the record.
  if (!model() || !std::isfinite(direction)) return;
  turn(*model(), direction);
  currDir_ = direction;
}

// The sign is turned round, so 90 degrees faces -90. As a world rotation it isn't affected by the
// half turn of the root.
void ThingPlayer::turn(Node& model, float direction) { model.setWorldRotation(Direction2D::facing(-direction)); }

// ---- taps and fights

void ThingPlayer::initBoxCollider() {
  if (data_->shadowTargetId >= 1) return;
  const std::string name = modelName();
  addBoxCollider(ThingUtil::getBodilyCenter(name), ThingUtil::getBodilySize(name));
}

void ThingPlayer::addBoxCollider(glm::vec3 center, glm::vec3 size) {
  if (!modelRoot_) return;
  // A second load finds the collider of the first and only changes its measures.
  if (!boxCollider_) boxCollider_ = &modelRoot_->add<BoxCollider>();
  boxCollider_->center = center;
  boxCollider_->size = size;
}

void ThingPlayer::setSelected(bool selected) {
  if (selected != _selected) ModelSelection::SelectModel(this, selected);
}

void ThingPlayer::addFightText(int type, int64_t num, int64_t attackId) {
  // These two types are shown without a number. For the others a zero says nothing, so a hit of 0
  // brings no text.
  const bool needsNumber = type != TextTweenDefine::Dodge && type != TextTweenDefine::XiShou;
  if (!model() || !data_ || (num == 0 && needsNumber)) return;
  // Healing is shown on the player's own role only.
  if (type == TextTweenDefine::AddHp && !the<PlayerData>().isRole(data_->roleId)) return;
  // Under "avatar" the scripts get the model here, whereas the property `avatar` is the root.
  AppFacade::Instance().SendNotification(
      "GAME_FightNumber",
      Table{{"avatar", model()}, {"dataId", data_->roleId}, {"type", type}, {"num", num}, {"attackId", attackId}});
}

void ThingPlayer::endAttackEffect() {
  // The member is emptied first, so a call that comes back here during the disposal finds nothing
  // to dispose twice.
  if (const auto effect = std::exchange(attackEffect, nullptr)) effect->disposeObject();
  endEndlessEffects();
}

void ThingPlayer::endEndlessEffects(std::optional<int> skillId) {
  // Walks over a copy, as a disposed effect takes itself off the list.
  for (const auto& effect : std::vector(endlessEffects)) {
    if (effect && (!skillId || effect->skillId() == *skillId)) effect->disposeObject();
  }
}

// ---- its end

void ThingPlayer::dispose() {
  if (life_ == Life::disposing) return;  // a script that was told of it disposes it again
  // Keeps the object alive to the end of this method, even if the last other owner lets go on the
  // way.
  const auto self = share(this);
  life_ = Life::disposing;
  // An exception must not leave the object in `disposing`, where `LoadModel` and `dispose` would
  // refuse it forever.
  guarded("Disposing a scene object", [&] { tearDown(); });
  life_ = Life::disposed;
  noteWhetherGone();
}

void ThingPlayer::tearDown() {
  // The label and its tick go before the model that carries the label.
  clearLefetimeLabel();
  FrameTimerManager::seconds().remove(Tick::to<&ThingPlayer::HideTitle>(this));
  stop();
  endAttackEffect();
  the<EffectManager>().endBuffsOf(*this);  // before the root goes, which would take their nodes along
  Unload();
  if (modelRoot_) modelRoot_->destroy();
  // The reasons belonged to the old root; an object that comes back starts visible.
  rootHiddenBy_.clear();
}

void ThingPlayer::setRegisteredId(std::optional<int64_t> id) {
  registeredId_ = id;
  // Stays true when the id is taken away again, which is how `LoadModel` knows an object that has
  // left the registry.
  wasRegistered_ = true;
  noteWhetherGone();
}

void ThingPlayer::noteWhetherGone() {
  // Disposed but registered is not gone, and neither is unregistered but present: an NPC out of
  // view is in the first state.
  setGone(life_ == Life::disposed && !registeredId_);
  if (registeredId_) return;

  // Until the end of the frame, code that runs inside it may go on, and scripts may read what they gave it.
  struct Farewell : Object {
    explicit Farewell(std::shared_ptr<ThingPlayer> thing) : thing(std::move(thing)) {}
    ~Farewell() override {
      // Asked again at the end of the frame, because a `LoadModel` in between may have brought the
      // object back.
      if (thing->gone()) thing->forgetScripts();
    }
    std::shared_ptr<ThingPlayer> thing;
  };
  the<Scenes>().retire(std::make_unique<Farewell>(share(this)));
}

void ThingPlayer::forgetScripts() {
  // Script functions may hold the object in turn, so they are dropped as soon as it is gone.
  loadCallback = {};
  effectInfoTable_ = {};
  takeHooks();
}

void ThingPlayer::takeHooks() { onLoadFun = {}; }

void describe(Class<ThingPlayer> c) {
  using Self = ThingPlayer;
  // Some names differ from the methods behind them: "UpdateModel" is `refreshModel`. Scripts may
  // write "_currentPoint", which refuses points that aren't finite, but can only read
  // "currentPoint".
  c.base<ModelWidget>()
      .maker<&Self::make<Self, Callback<void()>>>()
      .method<&Self::refreshModel>("UpdateModel")
      .method<&Self::LoadModel>("LoadModel")
      .method<&Self::OnClick>("OnClick")
      .method<&Self::refreshTime>("refreshTime")
      .method<&Self::initBody>("initBody")
      .method<&Self::initTitle>("initTitle")
      .method<&Self::changeTitleColor>("changeTitleColor")
      .method<&Self::resetTitleColor>("resetTitleColor")
      .method<&Self::setTitlePoint>("setTitlePoint")
      .method<&Self::getCurrPos>("getCurrPos")
      .method<&Self::ShowTitleTimer>("ShowTitleTimer")
      .method<&Self::HideTitle>("HideTitle")
      .method<&Self::UpdateInView>("UpdateInView")
      .method<&Self::removeFromStage>("removeFromStage")
      .method<&Self::IsShield>("IsShield")
      .method<&Self::InitData>("InitData")
      .method<[](Self& self, glm::vec3 angles) { self.TitleRotationChange(rotationBy(angles)); }>("TitleRotationChange")
      .method<&Self::play>("play")
      .method<&Self::stop>("stop")
      .method<&Self::frameScript>("frameScript")
      .method<&Self::dispose>("dispose")
      .method<&Self::updateLife>("updateLife")
      .method<[](Self& self, const std::optional<std::string>& name) {
        // A script may pass nil, which leaves the name as it is.
        if (name) self.updateDisplayName(*name);
      }>("updateDisplayName")
      .method<&Self::addFightText>("addFightText")
      .method<&Self::SetWatchingStatue>("SetWatchingStatue")
      .method<&Self::GetTitle>("GetTitle")
      .field<&Self::parent>("parent")
      .field<&Self::attackEffect>("attackEffect")
      .field<&Self::playerBuff>("playerBuff")
      .field<&Self::buffDataList>("buffDataList")
      .field<&Self::isInitComplete>("isInitComplete")
      .field<&Self::inView>("inView")
      .property<&Self::currentPoint, [](Self& self, glm::vec2 point) { Self::setPoint(self._currentPoint, point); }>(
          "_currentPoint")
      .field<&Self::_selected>("_selected")
      .property<&Self::data, &Self::setData>("data")
      .property<&Self::direction, &Self::setDirection>("direction")
      .property<&Self::selected, &Self::setSelected>("selected")
      .property<&Self::avatar>("avatar")
      .property<&Self::currentPoint>("currentPoint");
}

}  // namespace client
