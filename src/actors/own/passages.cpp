// How the own player uses exits and jump points.
#include <algorithm>

#include "actors/own/move_util.h"
#include "actors/own/player_connect.h"
#include "actors/own/role_player.h"
#include "actors/things/exit_effect.h"
#include "combat/fights/fight_control.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "paths/math_util.h"
#include "records/things/sc_data.h"
#include "world/registry/thing_util.h"
#include "world/scenes/thing_container.h"
#include "world/scenes/world_map_util.h"

namespace client {
namespace {

bool reaches(const ExitData& exit, glm::vec2 point) {
  return glm::distance(point, {exit.px, exit.py}) <= exit.distance;
}

const ExitData* exitAt(glm::vec2 point) {
  for (const auto& exit : the<ThingUtil>().exitDataList) {
    if (exit && reaches(*exit, point)) return exit.get();
  }
  return nullptr;
}

ExitEffect* portalOf(const ExitData& exit) {
  return ExitEffect::showEffect() ? the<ThingUtil>().get<ExitEffect>(exit.roleId) : nullptr;
}

const ScData* jumpPointAt(glm::vec2 point) {
  const ThingContainer* scene = the<GlobalVar>().thingContainer.get();
  if (!scene) return nullptr;
  for (const auto& jump : scene->jumpDataList) {
    if (glm::distance(point, {jump->px, jump->py}) < jump->radius) return jump.get();
  }
  return nullptr;
}

// Of several landings the one for the jump point before, or else the first.
std::optional<glm::vec2> landingOf(const ScData& jump, int64_t cameFrom) {
  const Json landings = jump.landings();
  Json landing = landings;
  if (!landings.entries().empty()) {
    landing = landings[std::to_string(cameFrom)];
    if (landing.isNull()) landing = landings.entries().front().value;
  }
  const float x = float(landing[0].toReal().value_or(NAN)), z = float(landing[1].toReal().value_or(NAN));
  if (!MathUtil::isFinite({x, z})) return {};
  return glm::vec2(x, z);
}

}  // namespace

void RolePlayer::leaveScene() {
  endMotion();
  endUnseenAction();
  endEndlessEffects();
}

void RolePlayer::checkExits() {
  if (gone() || the<ThingUtil>().exitDataList.empty()) return;
  const ExitData* exit = exitAt(targetTilePoint);
  if (!exit) {
    isExit() = true;
    return;
  }
  ExitEffect* portal = portalOf(*exit);
  if (portal && std::exchange(isExit(), false)) portal->playExit();
}

bool RolePlayer::leaveThrough(glm::vec2 exitPoint) {
  if (isDead || !MoveUtil::canMove()) return false;
  for (const auto& exit : the<ThingUtil>().exitDataList) {
    if (!exit || glm::vec2(exit->px, exit->py) != exitPoint || !reaches(*exit, _currentPoint)) continue;
    ExitEffect* portal = portalOf(*exit);
    if (!portal) continue;
    ++order_;
    movingTarget_ = {};
    fight_->cancelAttack();
    portal->playExit();
    return true;
  }
  return false;
}

bool RolePlayer::checkJump() {
  if (isDead || gone()) return false;
  const ScData* jump = jumpPointAt(_currentPoint);
  if (!jump) lastJumpId_ = 0;
  if (!jump || jump->roleId == lastJumpId_) return false;
  const std::optional<glm::vec2> landing = landingOf(*jump, lastJumpId_);
  if (!landing) return false;

  constexpr int64_t lastStep = 4;  // for which there is an action: a longer chain repeats it
  const int64_t step = jump->jumpStep != 0 ? jump->jumpStep : int64_t(jumpStep()) + 1;
  lastJumpId_ = jump->roleId;
  PlayerConnect::sPlayerJump(int(jump->roleId), int(std::clamp<int64_t>(step, 1, lastStep)), *landing);
  return true;
}

void RolePlayer::StopJump() {
  UserPlayer::StopJump();
  AppFacade::Instance().SendNotification(NotiConst::S_PLAYER_JUMP_OVER, _currentPoint);
  if (checkJump() || gone()) return;
  motion_.jumpStep = 0;
  remountSoon();
  the<WorldMapUtil>().continueRoute();
}

}  // namespace client
