// How a player jumps from a jump point.
#include <array>

#include "actors/model/utils.h"
#include "actors/player/user_player.h"
#include "core/global_var.h"
#include "core/tables/config_manager.h"
#include "core/timers/timer_jobs.h"
#include "engine/log.h"
#include "engine/tween/tweens.h"
#include "paths/math_util.h"
#include "records/things/an_const.h"
#include "records/things/sc_data.h"
#include "records/things/us_data.h"
#include "world/scenes/thing_container.h"

namespace client {
namespace {

constexpr std::array secondsOfJumpStep{1.0f, 0.77f, 1.2f, 1.87f};

std::shared_ptr<ScData> jumpPointOf(int64_t id) {
  const ThingContainer* scene = the<GlobalVar>().thingContainer.get();
  if (!scene) return nullptr;
  for (const auto& point : scene->jumpDataList) {
    if (point && point->roleId == id) return point;
  }
  return nullptr;
}

}  // namespace

void UserPlayer::PlayJump(int64_t jumpId, int step, glm::vec2 end, bool showAction) {
  if (step < 1 || step > std::ssize(secondsOfJumpStep)) return;
  if (!MathUtil::isFinite(end)) return logError("A player can't jump to ({}, {})", end.x, end.y);
  if (!avatar()) return setTitlePoint(end.x, end.y, true);
  const glm::vec3 from = avatar()->position();
  if (landing_) landing_ = currentPoint();  // the next jump goes on from this one
  endMotion();
  setJumping(true);
  stopMove();
  if (isRideOnMount()) JumpDownMount(false);
  if (!showAction) return;
  if (!isDead) SetAction(AnConst::Jump, step);
  if (!avatar()) return;

  const auto point = jumpPointOf(jumpId);
  const glm::vec3 to = Utils::GetGround({end.x, from.y, end.y});
  const glm::vec3 apex = (from + to) / 2.0f - glm::vec3(0, point ? point->height : 1, 0);
  motion_ = &the<Tweens>()
                 .moveAlong(*avatar(), {from, apex, to}, secondsOfJumpStep[step - 1])
                 .whenComplete(Callback<void()>::to<&UserPlayer::StopJump>(this));
  landing_ = end;
  jumpStep = step;
  setDirection(MathUtil::getDirectionByPoint(currentPoint(), end));
  playJumpEffects(step, point && point->landings().isList());
}

void UserPlayer::playJumpEffects(int step, bool hasSeveralTargets) {
  if (usData()) {
    const Json paths = the<ConfigManager>().table("common")["jumpfx_hang_path"];
    HangPoints hangPoints;
    for (const Json& path : paths.items()) hangPoints.push_back(path.toText());
    PlayEffect(usData()->jumpFxPath(), model(), std::move(hangPoints));
  }
  constexpr int overWater = 4;
  if (step == overWater) {
    PlayEffect("sceneFX/shuishangpiao", "jumpFX", nullptr, {});
  } else if (!hasSeveralTargets) {
    PlayEffect("sceneFX/jump", "jumpFX", nullptr, {});
  }
}

void UserPlayer::StopJump() {
  if (!avatar()) return;
  const glm::vec2 landing = getCurrPos();
  if (motion_) std::exchange(motion_, nullptr)->kill();
  endJump();
  setTitlePoint(landing.x, landing.y, false);
  if (!isOwn()) remountSoon();  // the own player may jump on
  if (!isDead) SetAction(AnConst::Wait);
}

void UserPlayer::endJump() {
  landing_.reset();
  setJumping(false);
  if (usData()) HideEffect(usData()->jumpFxPath());
}

// A jump that is broken off counts as having led to its end.
void UserPlayer::endMotion() {
  if (!motion_ && !landing_) return;
  const bool isShown = landing_ ? actionType == AnConst::Jump : showsRush();
  if (landing_) {
    _currentPoint = *landing_;
    jumpStep = 0;
    endJump();
    remountSoon();
  }
  AnimalPlayer::endMotion();
  if (isShown && !isDead) SetAction(AnConst::Wait, stanceOnFoot());
}

void UserPlayer::remountSoon() {
  if (usData() && usData()->mountsData) startJob(30, 1, Tick::to<&UserPlayer::UpdateMount>(this));
}

}  // namespace client
