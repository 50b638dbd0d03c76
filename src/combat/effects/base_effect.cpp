#include "combat/effects/base_effect.h"

#include "actors/model/utils.h"
#include "actors/things/thing_player.h"
#include "combat/effects/effect_manager.h"
#include "core/log_once.h"
#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/objects/services.h"
#include "engine/scenes/node_copy.h"
#include "engine/scenes/template_asset.h"
#include "resources/updates/update_resource_background.h"
#include "ui/data_utils.h"
#include "world/direction_2d.h"

namespace client {

BaseEffect::BaseEffect(std::string id) : eId(std::move(id)) {
  const Json row = the<ConfigManager>().table("effect")[eId];
  effectName_ = row["loopTo"].toText();
  if (effectName_.empty()) effectName_ = eId;
  recovery = lifetimeIn(row);
  hasDirection_ = !row["direction"].isNull();
  hang_ = intIn(row["hang"]);
  hangPath_ = row["hangPath"].text();
}

int BaseEffect::lifetimeIn(const Json& row) { return row["time"].isNull() ? 45 : intIn(row["time"]); }

// ---- its model

void BaseEffect::loadBody() {
  if (const Node* pattern = effectName_ == eId ? the<EffectManager>().findTemplate(effectName_) : nullptr) {
    avatar_ = &copyOf(*pattern, &DataUtils::getThingGo());
    return;
  }
  model_.load(EffectManager::modelPath(effectName_), ResourceType::FX,
              Callback<void(TemplateAsset&)>::to<&BaseEffect::LoadComplete>(this),
              Tick::to<&BaseEffect::loadFailed>(this));
}

void BaseEffect::LoadComplete(TemplateAsset& asset) {
  const Node& pattern = the<EffectManager>().keepTemplate(effectName_, asset);
  if (state_ == State::destroyed) return;  // its own scripts have left the world
  avatar_ = &copyOf(pattern, &DataUtils::getThingGo());
  model_.drop();
  if (state_ == State::waitingToPlay) show();
}

// It plays on unseen, to its usual end. If the background update ends before that, the model may have come.
void BaseEffect::loadFailed() {
  if (state_ != State::waitingToPlay) return;
  the<UpdateResourceBackground>().askAgainAfterwards(Tick::to<&BaseEffect::loadAgain>(this));
}

void BaseEffect::loadAgain() {
  if (state_ == State::waitingToPlay && isShell()) loadBody();
}

// ---- a play

void BaseEffect::play(ThingPlayer* self, float scale, EffectTarget target, float add_time) {
  if (state_ == State::parked || state_ == State::destroyed) return;
  const auto kept = share(this);
  if (state_ != State::taken) stop();
  owner_ = self;
  scale_ = scale;
  target_ = std::move(target);
  addTime_ = add_time;
  state_ = State::waitingToPlay;
  begin();
  if (isShell()) return loadFailed();
  if (avatar_ && state_ == State::waitingToPlay) show();
}

void BaseEffect::show() {
  state_ = State::shown;
  if (place(*avatar_)) avatar_->setActive(true);
}

void BaseEffect::stop() {
  FrameTimerManager::frames().remove(Tick::to<&BaseEffect::disposeObject>(this));
  leave();
  if (owner_ && owner_->attackEffect == this) owner_->attackEffect = nullptr;
  owner_ = nullptr;
  target_ = {};
  isOnGround_ = false;
  if (avatar_) park(*avatar_);
}

void BaseEffect::disposeObject() {
  if (state_ == State::parked || state_ == State::destroyed) return;
  const auto kept = share(this);
  const Ref<ThingPlayer> owner = owner_;
  state_ = State::parked;
  stop();
  if (state_ == State::parked) the<EffectManager>().takeBack(*this);
  if (owner) tellOwner(*owner);
}

void BaseEffect::destroy() {
  state_ = State::destroyed;
  stop();
  model_.drop();
  if (avatar_) avatar_->destroy();
}

// ---- for the kinds

void BaseEffect::endAfter(int ticks) {
  FrameTimerManager::frames().add(ticks, 1, Tick::to<&BaseEffect::disposeObject>(this));
}

int BaseEffect::lifetimeWithAddedTime() const { return toInt(double(recovery) + toInt(addTime_ * 30)); }

glm::quat BaseEffect::ownersHeading() const { return Direction2D::facing(owner_ ? -owner_->direction() : 0); }
glm::quat BaseEffect::heading() const { return hasDirection_ ? ownersHeading() : fixedHeading(); }
glm::quat BaseEffect::fixedHeading() { return Direction2D::facing(-90); }

void BaseEffect::putInScene(Node& node, glm::vec3 position) {
  node.setParent(&DataUtils::getThingGo(), false);
  node.setPosition(position);
}

void BaseEffect::putOnGround(Node& node, glm::vec2 point) {
  putInScene(node, Utils::GetGround({point.x, 0, point.y}));
  isOnGround_ = true;
}

void BaseEffect::hangOn(Node& node, Node* parent) {
  node.setParent(parent, false);
  node.resetPlace();
}

Node* BaseEffect::hangPointOf(const ThingPlayer& thing) const {
  if (hangPath_.empty() || !thing.model()) return thing.avatar();
  if (Node* point = thing.model()->child(hangPath_)) return point;
  logErrorOnce(fmt::format("{} has no node \"{}\" for the effect \"{}\"", thing.modelPath(), hangPath_, eId));
  return thing.avatar();
}

void BaseEffect::park(Node& node) {
  node.setActive(false);
  node.setParent(&DataUtils::getThingGo(), false);
}

}  // namespace client
