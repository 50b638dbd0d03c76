#include "combat/fights/fight_control.h"

#include <algorithm>
#include <array>
#include <utility>

#include "actors/own/player_connect.h"
#include "combat/auto_battle/hook_control.h"
#include "combat/fights/attack_lock.h"
#include "combat/skills/fight_config.h"
#include "combat/skills/skill_config.h"
#include "combat/skills/skill_util.h"
#include "core/global_var.h"
#include "paths/math_util.h"
#include "records/fights/attack_vo.h"
#include "records/things/an_const.h"
#include "records/things/player_data.h"
#include "records/things/script_hooks.h"
#include "world/registry/thing_util.h"

namespace client {

FightControl::FightControl(RolePlayer& player) : _player(&player) {
  auto& global = the<GlobalVar>();
  global.fight = this;
  global.setBasicSkill = Callback<void()>::to<&FightControl::setBasicSkill>(this);
}

// ---- choosing a skill

void FightControl::setBasicSkill() {
  const auto& own = the<PlayerData>();
  if (own.data && !SkillUtil::isBase(currSkill.kid)) setCurrSkill(own.baseSkill(), 0);
}

void FightControl::setCurrSkill(int id, int skillIdx) {
  const auto row = the<SkillConfig>().row(id);
  const auto& fromServer = the<PlayerData>().skill_attack_dis;
  const auto found = fromServer.find(id);
  const float attackDis = found != fromServer.end() && found->second > 0 ? found->second : row->distance;
  currSkill = {.kid = id,
               .skillIdx = skillIdx,
               .attackDis = attackDis,
               .rushRange = row->rushRange(_attack_step, attackDis),
               .need_target = row->need_target};
}

bool FightControl::useSkill(int id, int skillIdx) {
  auto& config = the<FightConfig>();
  const auto row = the<SkillConfig>().row(id);
  if (!_player || !config.canUseSkill || !row->exists) return false;
  const auto self = share(this);
  config.useMulit = SkillUtil::isMulit(id);
  if (config.useMulit) return chooseMulitSkill(*row, skillIdx);

  setCurrSkill(id, skillIdx);
  if (SkillUtil::aGain(row->type)) {
    _target = Ref<ThingPlayer>(_player.get());
    playerAttack(1);
  } else {
    approachFor(*row);
  }
  return true;
}

// The own player goes to where the skill is cast, and calls `onAttackTimer` there.
void FightControl::approachFor(const SkillRow& row) {
  if (row.no_object_limit) {
    const glm::vec2 ahead = MathUtil::getRotate({std::max(row.castDistance - 1, 0.0f), 0}, _player->direction());
    return _player->moveToObject(_player->currentPoint() + ahead, RolePlayer::FIGHT);
  }
  const int64_t selectedId = the<GlobalVar>().selectedId;
  const Ref<ThingPlayer> selected = selectedId != 0 ? the<ThingUtil>().getThingById(selectedId) : nullptr;
  const bool isAllowed = selected && canAttack(selected.get());
  if (!_player) return;
  if (isAllowed && selected && selected->data()->kind != AnKind::NPC) {
    _player->moveToObject(selected, canCollect(selected->data().get()) ? RolePlayer::PRODUCE : RolePlayer::FIGHT);
  } else if (!row.need_target) {
    _player->moveToObject(_player->currentPoint(), RolePlayer::FIGHT);
  }
}

bool FightControl::chooseMulitSkill(const SkillRow& row, int skillIdx) {
  mulitSkill = {.kid = row.id, .skillIdx = skillIdx, .rushRange = {}, .need_target = row.need_target};
  const ThingPlayer* target = _player.get();
  if (row.aoeType != SkillConst::AT_SELF_CIRCULAR) {
    const int64_t selectedId = the<GlobalVar>().selectedId;
    const AnimalPlayer* selected = selectedId >= 1 ? the<ThingUtil>().get<AnimalPlayer>(selectedId) : nullptr;
    const bool isNpc = selected && selected->data()->kind == AnKind::NPC;
    if (row.need_target && (selectedId < 1 || isNpc)) {
      the<FightConfig>().useMulit = false;
      return false;
    }
    if (selected && !isNpc) target = selected;
  }
  return useMulitSkill(*target);
}

bool FightControl::useMulitSkill(const ThingPlayer& target) {
  auto& config = the<FightConfig>();
  if (!_player || !config.useMulit) return false;
  config.useMulit = the<GlobalVar>().hooking;
  setCurrSkill(mulitSkill.kid, mulitSkill.skillIdx);
  _player->moveToObject(target.currentPoint(), RolePlayer::FIGHT);
  return true;
}

void FightControl::cancelUseSkill() {
  the<FightConfig>().useMulit = false;
  cancelAttack();
  setBasicSkill();
}

// ---- attacking

ThingPlayer* FightControl::objectIn(const Target& target) {
  const auto* object = std::get_if<Ref<ThingPlayer>>(&target);
  return object && *object && (*object)->data() ? object->get() : nullptr;
}

std::optional<glm::vec2> FightControl::aimedPoint() const {
  if (const ThingPlayer* object = objectIn(_target)) return object->currentPoint();
  if (const auto* point = std::get_if<glm::vec2>(&_target)) return *point;
  return std::nullopt;
}

void FightControl::cancelAttack() {
  _target = {};
  endCollecting();
}

void FightControl::onAttackTimer() {
  if (!_player || !aimedPoint()) return;
  const auto self = share(this);
  const Ref<AnimalPlayer> actor = dynamic_cast<AnimalPlayer*>(objectIn(_target));
  if (actor && actor->isDead) return cancelAttack();
  if (isBusy()) return;
  if (actor) {
    if (!canAttack(actor.get())) return cancelAttack();
    if (!actor || !(canCollect(actor->data().get()) || isInAttackRange(actor->currentPoint()))) return;
  }
  lastAttackTime = the<Clock>().seconds();
  playerAttack(SkillUtil::isBase(currSkill.kid) ? countStep() : 1);
}

bool FightControl::isBusy() {
  const float lasts = the<SkillConfig>().row(_lastSkill)->lastTime(_attack_step);
  return the<Clock>().seconds() - lastAttackTime <= lasts || _player->nextAttackVO;
}

int FightControl::countStep() {
  constexpr double longestPause = 2;
  const double now = the<Clock>().seconds();
  const bool goesOn = now - std::exchange(_lastBaseAttack, now) <= longestPause && _attack_step < MAX_BASE_STEP;
  return _attack_step = goesOn ? _attack_step + 1 : 1;
}

void FightControl::playerAttack(int step) {
  const auto point = aimedPoint();
  if (!_player || _player->isDead || !point) return;
  const ThingPlayer* object = objectIn(_target);
  _lastSkill = currSkill.kid;
  if (object && canCollect(object->data().get())) {
    the<HookControl>().lastThingID = object->data()->roleId;
    return PlayerConnect::sPlayerCollect(object->data()->roleId);
  }

  const auto self = share(this);
  const auto row = the<SkillConfig>().row(currSkill.kid);
  const bool isCircle = row->aoeType == SkillConst::AT_TARGET_CIRCULAR || row->aoeType == SkillConst::AT_SELF_CIRCULAR;
  AttackVO vo;
  vo.skillId = currSkill.kid;
  vo.skillIdx = currSkill.skillIdx;
  vo.attack_step = step;
  vo.targetPoint = *point;
  if (!row->no_object_limit) {
    if (isCircle && row->areaRadius > 0) {
      vo.targets = getAttacksByRange(*point, row->areaRadius, getAttackKinds());
    } else if (object) {
      vo.targets = {object->data()->roleId};
    }
  }
  if (_player) PlayerConnect::sPlayerAttack(vo);
}

void FightControl::attackRefused() {
  the<AttackLock>().release();
  _attack_step = std::max(_attack_step - 1, 1);
  clearLastSkill();
}

// ---- who can be reached

bool FightControl::canAttack(ThingPlayer* target) { return CanAttack(target); }

float FightControl::getDinstance(glm::vec2 point) const {
  return _player ? glm::distance(_player->currentPoint(), point) : std::numeric_limits<float>::infinity();
}

bool FightControl::isInAttackRange(glm::vec2 point) const {
  return getDinstance(point) <= std::max(currSkill.attackDis, currSkill.rushRange.value_or(RushRange()).farthest);
}

std::span<const int> FightControl::getAttackKinds() {
  static constexpr std::array kinds{AnKind::MONSTER, AnKind::USER};
  return kinds;
}

std::vector<int64_t> FightControl::getAttacksByRange(glm::vec2 point, float dis, std::span<const int> incl) {
  constexpr size_t most = 20;
  std::vector<int64_t> ids;
  const int64_t selectedId = the<GlobalVar>().selectedId;
  if (selectedId != 0 && !the<PlayerData>().isRole(selectedId)) ids.push_back(selectedId);
  the<ThingUtil>().things().each([&](int64_t id, ThingPlayer& thing) {
    const bool isNear = glm::distance(thing.currentPoint(), point) <= dis;
    if (!isNear || id == selectedId || ids.size() == most) return;
    if (std::ranges::count(incl, thing.data()->kind) > 0 && canAttack(&thing)) ids.push_back(id);
  });
  return ids;
}

}  // namespace client
