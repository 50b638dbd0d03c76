#include "combat/effects/ground_effects.h"

#include "actors/own/role_player.h"
#include "combat/effects/effect_manager.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/node.h"
#include "engine/stage/animation.h"
#include "records/fights/skill_const.h"
#include "ui/data_utils.h"

namespace client {
namespace {

constexpr std::string_view groundSkillOnCamera = "417010201";

bool hasStoppedAnimation(const Node& node) {
  const auto* animation = node.get<Animation>();
  return animation && !animation->isPlaying();
}

}  // namespace

// ---- lasting ones

void BaseBuff::begin() {
  if (!owner_) owner_ = the<GlobalVar>().player;
  the<EffectManager>().bufArr_.push_back(this);
}

bool BaseBuff::place(Node& node) {
  if (!target_.point) return false;
  putOnGround(node, *target_.point);
  if (eId == SkillConst::DYHH) {
    node.setWorldAngles({0, 0, (owner_ ? owner_->direction() : 0) + 90});
  } else if (SkillConst::isSkillSpec(eId)) {
    node.setWorldAngles({337, 331, 191});
  } else {
    node.setWorldRotation(heading());
  }
  node.setScale(glm::vec3(scale_));
  return true;
}

void BaseBuff::leave() { std::erase(the<EffectManager>().bufArr_, this); }

// ---- those that play once

void SkillBuff::begin() {
  if (!owner_) owner_ = the<GlobalVar>().player;
  if (recovery >= 1) return endAfter(recovery);
  FrameTimerManager::frames().add(60, 0, Tick::to<&SkillBuff::onFrameTimer>(this));
}

bool SkillBuff::place(Node& node) {
  node.name = eId;
  if (eId == groundSkillOnCamera) {
    hangOn(node, DataUtils::getMainCamera());
    return true;
  }
  if (!target_.point) return false;
  putInScene(node, {target_.point->x, 0, target_.point->y});
  node.setWorldRotation(ownersHeading());
  node.setScale(glm::vec3(scale_));
  return true;
}

void SkillBuff::leave() { FrameTimerManager::frames().remove(Tick::to<&SkillBuff::onFrameTimer>(this)); }

void SkillBuff::onFrameTimer() {
  const Node* node = avatar();
  if (!node || hasStoppedAnimation(*node)) return disposeObject();
  const Node* first = node->children().empty() ? nullptr : node->children().front().get();
  if (first && first->name == eId && hasStoppedAnimation(*first)) disposeObject();
}

}  // namespace client
