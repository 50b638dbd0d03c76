// What the server's updates of a fight do to a living actor, and how it dies.
#include <algorithm>
#include <array>
#include <utility>

#include "actors/own/role_player.h"
#include "audio/sounds/audio_manager.h"
#include "audio/sounds/audio_util.h"
#include "combat/effects/effect_manager.h"
#include "combat/fights/fight_control.h"
#include "combat/fights/last_fight_util.h"
#include "combat/skills/skill_util.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/texts/text_tween_define.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/random.h"
#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/stage/animator.h"
#include "messages/core/scene.h"
#include "paths/map_data.h"
#include "paths/map_util.h"
#include "paths/math_util.h"
#include "records/fights/attack_vo.h"
#include "records/fights/skill_const.h"
#include "records/things/an_const.h"
#include "records/things/player_data.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

// Values of `AnData::deadType`. Unless it says otherwise, the smoke comes when the clip has ended.
struct DeadType {
  static constexpr int knockedBack = 1;
  static constexpr int lateSmoke = 2;
  static constexpr int thrownIntoSmoke = 4;
  static constexpr int smokeAtOnce = 5;
};

// Of the floating number; 0 for none.
int GetTextType(const ProtoFightInfo& info) {
  using Text = TextTweenDefine;
  constexpr std::pair<int, int> byTip[]{{0, 0},
                                        {2, Text::BaoAttrack},
                                        {3, Text::Dodge},
                                        {9, Text::XingYun},
                                        {10, Text::XiShou},
                                        {11, Text::FaBao},
                                        {12, Text::PetAttack}};
  for (auto [tip, type] : byTip) {
    if (tip == info.tips2) return type;
  }
  if (info.value < 0) return Text::AddHp;
  const bool isBase = SkillUtil::isBase(info.skill_id) || SkillUtil::isMonsterBaseSkill(info.skill_id);
  return isBase ? info.tips2 : int(Text::SkillAttack);
}

void playDeadSound(int deadSoundType) {
  constexpr std::array sounds{"dead_male", "dead_female", "dead_monster", "dead_demon", "dead_bird"};
  if (deadSoundType < 1) return;
  the<AudioManager>().play(deadSoundType <= std::ssize(sounds) ? sounds[size_t(deadSoundType - 1)] : "dead_demon",
                           false);
}

}  // namespace

// ---- updates

void AnimalPlayer::fightUpdate(const ProtoFightInfo& info) {
  const auto living = share(anData());
  if (!living) return;
  const auto self = share(this);
  if (info.attackor_id != 0 && the<PlayerData>().isRoleThing(info.attackor_id)) {
    AudioUtil::playPetSkill(std::to_string(info.skill_id));
  }
  switch (info.type) {
    case FightConst::HP:
      return updateHp(info);
    case FightConst::EXP:
      return AppFacade::Instance().SendNotification("updatePlayerExp", living->exp);
    case FightConst::FIGHT_STATE:
      living->fight_state = info.value;
      return changeFightState(false);
    case FightConst::SPEED:
      living->spd = std::max(info.value, 0) / 100.0;
      return updateSpeed(living->spd);
    case FightConst::PK_STATE:
      if (auto* user = dynamic_cast<UsData*>(living.get())) user->pk_state = info.value;
      if (living->kind != AnKind::PLAYER || !the<PlayerData>().data) return;
      the<PlayerData>().data->pk_state = info.value;
      return AppFacade::Instance().SendNotification("ChangeBattleState");
  }
}

void AnimalPlayer::updateHp(const ProtoFightInfo& info) {
  constexpr int noText = -1, revived = 7;
  const auto living = share(anData());
  const auto& own = the<PlayerData>();
  const auto role = own.data;

  living->hp = info.tips1;
  updateLife(living->hp, living->maxHp);
  const int textType = info.tips2 == noText ? 0 : GetTextType(info);
  if (textType > 0 && (own.isRole(living->roleId) || own.isRoleAll(info.attackor_id))) {
    addFightText(textType, info.value, info.attackor_id);
  }
  if (living->roleId == the<GlobalVar>().selectedId) {
    if (info.values.var_1 != 0) living->maxHp = int32_t(info.values.var_1);
    AppFacade::Instance().SendNotification("updateNpcHp", living);
  }
  if (role && living->kind == AnKind::PLAYER) {
    AppFacade::Instance().SendNotification("updatePlayerHp", living->hp);
    AppFacade::Instance().SendNotification("TEAM_nUpdateOneself",
                                           Table{{"blood", role->hp}, {"max_blood", role->maxHp}});
  }
  if (role && living->roleId == role->partnerId) AppFacade::Instance().SendNotification("updaterPartnerHp", living);
  if (gone()) return;
  info.tips2 == revived ? revive() : checkDead();
}

void AnimalPlayer::lastFight(int64_t defender_id) {
  const auto* defender = the<ThingUtil>().get<AnimalPlayer>(defender_id);
  if (!defender) return;
  the<LastFightUtil>().showLastFightSlowly(0.15f);
  LastFightUtil::AttackAtKeyPoint(defender);
}

// ---- dying. The news and the hit that caused it come in either order: the death is shown when both have.

void AnimalPlayer::checkDead() {
  const AnData* living = anData();
  if (!living) return;
  if (living->hp <= 0) return dead();
  if (isDead) revive();
}

void AnimalPlayer::dead() {
  if (std::exchange(isDead, true)) return;
  const auto self = share(this);
  if (boxCollider()) boxCollider()->setEnabled(false);
  makeWayFor(Beginning::death);
  setSelected(false);
  if (isDead && data() && data()->kind == AnKind::MONSTER) {
    constexpr int aSecond = 30;  // by then there is no hit, or it isn't shown
    lastAttackedVo_ ? PlayDeadEffect() : startJob(aSecond, 1, Tick::to<&AnimalPlayer::PlayDeadEffect>(this));
  }
  endAttackEffect();
}

void AnimalPlayer::HaveDead() {
  isDead = true;
  if (boxCollider()) boxCollider()->setEnabled(false);
  if (model()) {
    SetAction(AnConst::Dead);
    if (animator()) animator()->jumpToEnd("dead");
  } else {
    actionType = AnConst::Dead;
    actionTypeIdx = plain;
  }
}

void AnimalPlayer::PlayDeadEffect() {
  const auto living = share(anData());
  if (!living || !model() || actionType == AnConst::Dead) return;
  switch (living->deadType) {
    case DeadType::knockedBack:
      PlayRushing(beatPosition(), noAction, 0.6f);
      break;
    case DeadType::lateSmoke:
      startJob(77, 1, Tick::to<&AnimalPlayer::PlayDeadSmoke>(this));
      break;
    case DeadType::thrownIntoSmoke:
      PlayRushing(beatPosition(), noAction, 0.05f);
      break;
    case DeadType::smokeAtOnce:
      PlayDeadSmoke();
      break;
  }
  const AnimalPlayer* killer = lastAttackedVo_ ? lastAttackedVo_->attackPlayer.get() : nullptr;
  if (killer && killer == the<GlobalVar>().player.get()) playDeadSound(living->deadSoundType);
  SetAction(AnConst::Dead, living->deadType);
}

// Turns to its killer, and finds the point behind it.
glm::vec2 AnimalPlayer::beatPosition() {
  float distance = 6;
  if (const AttackVO* hit = lastAttackedVo_.get()) {
    if (hit->attackPlayer)
      setDirection(MathUtil::getDirectionByPoint(currentPoint(), hit->attackPlayer->currentPoint()));
    const bool isLight = SkillUtil::isBase(hit->skillId) && (hit->attack_step == 1 || hit->attack_step == 2);
    distance = isLight ? the<Random>().between(1, 2) : the<Random>().between(2, 3);
  }
  const glm::vec2 point = currentPoint() - MathUtil::getRotate({distance, 0}, direction());
  return the<MapData>().isWalk(point) ? point : MapUtil::getNearestPixPoint(currentPoint(), point);
}

void AnimalPlayer::OnCompleteRushing() {
  if (!isDead) return;
  if (anData() && anData()->deadType == DeadType::thrownIntoSmoke) PlayDeadSmoke();
  if (!selected()) return;
  setSelected(false);
  if (FightControl* fight = the<GlobalVar>().fight.get()) fight->cancelUseSkill();
}

void AnimalPlayer::endDeadAnimation() {
  const AnData* living = anData();
  if (!living || living->deadType == DeadType::lateSmoke) return;
  if (living->kind == AnKind::MONSTER && actionType == AnConst::Dead) return PlayDeadSmoke();
  const bool isShownLater = living->kind == AnKind::MONSTER && !lastAttackedVo_;
  isShownLater ? walkOrStand(plain) : SetAction(AnConst::Dead);
}

void AnimalPlayer::PlayDeadSmoke() {
  if (!avatar() || isRootHiddenBy(RootHiddenBy::smoke)) return;
  hideRoot(RootHiddenBy::smoke, true);
  the<EffectManager>().createDeadEffect("deadsmoke").play(this, 1, {.thing = this});
}

// ---- coming back

void AnimalPlayer::revive() {
  const auto self = share(this);
  isDead = false;
  if (boxCollider()) boxCollider()->setEnabled(true);
  stopJob(Tick::to<&AnimalPlayer::PlayDeadEffect>(this));
  stopJob(Tick::to<&AnimalPlayer::PlayDeadSmoke>(this));
  hideRoot(RootHiddenBy::smoke, false);
  if (isLed()) owner->ShowFollower(owner->isActive());
  if (model() || inView) showOrHide();
  SetAction(AnConst::Wait);
  // One that was dead before it came into view lies there with the action of standing.
  if (animator() && actionType != AnConst::Dead && animator()->state() == "dead") animator()->restart();
}

}  // namespace client
