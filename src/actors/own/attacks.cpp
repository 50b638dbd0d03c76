// What the own player adds to rushes and attacks: the camera, sounds, and the attack after a rush.
#include <fmt/format.h>

#include "actors/own/role_player.h"
#include "audio/sounds/audio_manager.h"
#include "combat/fights/fight_play.h"
#include "combat/skills/skill_util.h"
#include "core/tables/cells.h"
#include "core/timers/timer_jobs.h"
#include "engine/log.h"
#include "paths/map_data.h"
#include "paths/map_util.h"
#include "paths/math_util.h"
#include "records/fights/attack_vo.h"
#include "records/things/script_hooks.h"
#include "records/things/us_data.h"
#include "world/camera/camera_control.h"

namespace client {

// ---- rushes

void RolePlayer::endMotion() {
  stopJob(Tick::to<&RolePlayer::RushToFight>(this));
  UserPlayer::endMotion();
}

// The server has moved the player, who hasn't asked for a rush: so no attack follows at the end.
void RolePlayer::pull(glm::vec2 target, int action) {
  UserPlayer::pull(target, action);
  stopJob(Tick::to<&RolePlayer::RushToFight>(this));
}

// The rush ends one unit before the target, or where the player stands if that is nearer.
void RolePlayer::Rush(glm::vec2 target, int action) {
  const float distance = distanceTo(target);
  if (!std::isfinite(distance)) return logError("The player can't rush to ({}, {})", target.x, target.y);
  setDirection(MathUtil::getDirectionByPoint(_currentPoint, target));
  glm::vec2 end = distance > 1 ? target - (target - _currentPoint) / distance : _currentPoint;
  if (!the<MapData>().isWalk(end)) end = MapUtil::getNearestPixPoint(_currentPoint, end);
  UserPlayer::Rush(end, action);
}

void RolePlayer::PlayRushing(glm::vec2 pos, int action, float delay) {
  UserPlayer::PlayRushing(pos, action, delay);
  if (action != noAction) startJob(1, 1, Tick::to<&RolePlayer::RushToFight>(this));
}

void RolePlayer::RushToFight() {
  moveType = FIGHT;
  onReachTarget();
}

// ---- attacks

void RolePlayer::attack(std::shared_ptr<AttackVO> vo) {
  UserPlayer::attack(vo);
  if (!vo || gone()) return;
  FightPlay::fovEffect(*vo);
  FightPlay::timeScaleEffect(*vo);
}

void RolePlayer::PlayAttackEffect(const std::shared_ptr<AttackVO>& vo) {
  const Json pull = vo->cameraPullArgs;
  UserPlayer::PlayAttackEffect(vo);
  CameraControl* camera = pull.items().size() >= 3 && !gone() ? CameraControl::Instance() : nullptr;
  if (camera) camera->PullCamera(intIn(pull[0]), intIn(pull[1]), float(intIn(pull[2])));
}

void RolePlayer::playFightSound(const AnData& anData) {
  const AttackVO* vo = anData.attacking.get();
  if (!vo || !usData()) return;
  const std::string sound = SkillUtil::isBase(vo->skillId)
                                ? fmt::format("u{}_atk_{}", usData()->career, vo->attack_step)
                                : std::to_string(vo->skillId);
  the<AudioManager>().play(sound, false);
}

void RolePlayer::attacked(std::shared_ptr<AttackVO>) { PlayerModel::Attacked(); }

}  // namespace client
