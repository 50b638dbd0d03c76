// How skills and deaths throw a living actor about.
#include "actors/own/player_connect.h"
#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "engine/tween/tween.h"
#include "messages/core/movement.h"
#include "paths/map_data.h"
#include "paths/map_util.h"
#include "paths/math_util.h"
#include "records/fights/attack_vo.h"
#include "records/things/an_const.h"
#include "records/things/an_data.h"
#include "records/things/monster_type.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

bool givesWay(const AnimalPlayer& animal) {
  const AnData* living = animal.anData();
  return living && living->repelled && living->monsterType != MonsterType::boss &&
         !dynamic_cast<const UserPlayer*>(&animal);
}

}  // namespace

// ---- their end

void AnimalPlayer::endMotion() {
  if (motion_.kind() == Motion::none) return;
  motion_.stop();
  if (isMove_) walkEnd();  // it has lost its path to the motion
  placeRoot(_currentPoint);
}

void AnimalPlayer::overtake(Beginning what) {
  makeWayFor(what);
  const auto vo = attacking();
  if (vo && vo->hide == AttackVO::rushesUnseen) OnSpecialEventCall();
}

// ---- rushes

void AnimalPlayer::pull(glm::vec2 target, int action) {
  overtake(Beginning::pull);
  isDead ? setTitlePoint(target.x, target.y, true) : PlayRushing(target, action, 0.05f);
}

void AnimalPlayer::Rush(glm::vec2 target, int action) {
  if (!data() || isDead) return;
  const int64_t roleId = data()->roleId;
  const glm::vec2 center = MapUtil::getCenterPixelPoint(target);
  PlayRushing(center, action, 0.05f);
  if (!gone()) PlayerConnect::AskRushing(roleId, center);
}

void AnimalPlayer::PlayRushing(glm::vec2 pos, int, float delay) {
  if (!data()) return;
  if (!MathUtil::isFinite(pos)) return logError("An actor can't rush to ({}, {})", pos.x, pos.y);
  if (!avatar()) return setTitlePoint(pos.x, pos.y, true);
  leaveFor(pos);
  motion_.rushTo(pos, *avatar(), delay, Callback<void()>::to<&AnimalPlayer::OnCompleteRushing>(this));
}

void AnimalPlayer::leaveFor(glm::vec2 point) {
  if (isJumping()) endMotion();
  data()->px = point.x;
  data()->py = point.y;
  targetTilePoint = _currentPoint = point;
  stopWalking();
}

// ---- what a skill does to places

void AnimalPlayer::CheckSkillForwardMove() {
  const auto vo = attacking();
  if (!vo || !avatar() || vo->hit_for.distance <= 0) return;
  if (vo->targetPlayer && !givesWay(*vo->targetPlayer)) return;

  Proto10400119 request{.skill_id = vo->skillId};
  for (int64_t id : vo->targets) {
    auto* target = the<ThingUtil>().get<AnimalPlayer>(id);
    if (!target || target == this || !target->avatar() || target->isDead || !givesWay(*target)) continue;
    const float away = MathUtil::getDirectionByPoint(currentPoint(), target->currentPoint());
    request.targets.push_back(target->moveBySkill(vo->hit_back, away));
  }
  request.release = moveBySkill(vo->hit_for, direction());
  if (the<GlobalVar>().player.get() == this) PlayerConnect::sThingPosition(request);
}

ProtoIDCoord AnimalPlayer::moveBySkill(const SkillMove& move, float direction) {
  if (actionType == AnConst::Rush) endMotion();  // or nothing would end its action
  glm::vec2 point = currentPoint() + MathUtil::getRotate({move.distance, 0}, direction);
  if (!the<MapData>().isWalk(point)) point = MapUtil::getNearestPoint(currentPoint(), point);
  leaveFor(point);
  motion_.slideTo(point, *avatar(), move.duration).after(move.delay).with(Ease::linear);
  return {.id = data()->roleId, .pixel_x = point.x, .pixel_y = point.y};
}

}  // namespace client
