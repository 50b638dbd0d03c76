// How a player jumps from a jump point.
#include "actors/player/user_player.h"
#include "core/global_var.h"
#include "core/tables/config_manager.h"
#include "core/timers/timer_jobs.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "paths/math_util.h"
#include "records/things/an_const.h"
#include "records/things/sc_data.h"
#include "records/things/us_data.h"
#include "world/scenes/thing_container.h"

namespace client {
namespace {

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
  if (!Motion::isJumpStep(step)) return;
  if (!MathUtil::isFinite(end)) return logError("A player can't jump to ({}, {})", end.x, end.y);
  if (!avatar()) return setTitlePoint(end.x, end.y, true);
  const glm::vec3 from = avatar()->position();
  if (motion_.kind() == Motion::jump) motion_.target = currentPoint();  // the next jump goes on from this one
  makeWayFor(Beginning::jump);
  setJumping(true);
  stopMove();
  if (isRideOnMount()) JumpDownMount(false);
  if (!showAction) return;
  if (!isDead) SetAction(AnConst::Jump, step);
  if (!avatar()) return;

  const auto point = jumpPointOf(jumpId);
  avatar()->setPosition(from);
  motion_.jumpTo(end, *avatar(), step, point ? point->height : 1, Callback<void()>::to<&UserPlayer::StopJump>(this));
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
  motion_.stop();
  endJump();
  ThingPlayer::setTitlePoint(landing.x, landing.y, false);  // no newer place: an attack in the air goes on
  targetTilePoint = _currentPoint;
  if (!isOwn()) remountSoon();  // the own player may jump on
  if (!isDead) goOn(plain);
}

void UserPlayer::endJump() {
  setJumping(false);
  if (usData()) HideEffect(usData()->jumpFxPath());
}

// A jump that is broken off counts as having led to its end.
void UserPlayer::endMotion() {
  const Motion::Kind kind = motion_.kind();
  if (kind == Motion::none) return;
  const bool isShown = kind == Motion::jump ? actionType == AnConst::Jump : showsRush();
  if (kind == Motion::jump) {
    _currentPoint = motion_.target;
    motion_.jumpStep = 0;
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
