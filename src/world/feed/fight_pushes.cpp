// What the scene server tells of fights.
#include <utility>

#include "actors/player/user_player.h"
#include "combat/fights/fight_control.h"
#include "combat/fights/fight_play.h"
#include "core/global_var.h"
#include "core/hub/alert_line.h"
#include "core/hub/app_facade.h"
#include "engine/device/application.h"
#include "engine/texts/filled.h"
#include "messages/core/combat.h"
#include "messages/core/dungeon.h"
#include "messages/core/league_war.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "net/handlers.h"
#include "records/fights/attack_vo.h"
#include "records/things/player_data.h"
#include "world/feed/pushes.h"
#include "world/hud/effect_alert.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

// ---- attacks

template <class Notice>
std::shared_ptr<AttackVO> attackIn(const Notice& notice) {
  auto vo = std::make_shared<AttackVO>();
  vo->attackId = notice.fighter_id;
  vo->skillId = notice.skill_id;
  vo->skillLvl = notice.skill_level;
  vo->targetPoint = {notice.skill_pixel_x, notice.skill_pixel_y};
  vo->targets.reserve(notice.target_list.size());
  for (const auto& target : notice.target_list) vo->targets.push_back(target.target_id);
  return vo;
}

bool singlesOutOwnRole(const AttackVO& vo) {
  const auto& own = the<PlayerData>().data;
  const int64_t target = vo.targetsOne();
  if (!own || vo.targets.size() != 1 || target == 0 || target == vo.attackId) return false;
  return target == own->roleId || target == own->FECar || target == own->myCar;
}

// The attacker, or the owner of a pet or companion that attacks.
int64_t whoAnswersFor(int64_t attackerId) {
  const ThingPlayer* attacker = the<ThingUtil>().getThingById(attackerId);
  const ThingData* data = attacker ? attacker->data().get() : nullptr;
  if (const auto* pet = dynamic_cast<const PetData*>(data)) return pet->ownerId;
  if (const auto* companion = dynamic_cast<const BeautyData*>(data)) return companion->ownerId;
  return attackerId;
}

// Such as a pet that heals its owner.
bool isOnOwnSide(int64_t id) {
  const auto* fighter = the<ThingUtil>().get<AnimalPlayer>(id);
  return the<PlayerData>().isRole(id) || (fighter && fighter->owner && fighter->owner == the<GlobalVar>().player);
}

void turnAgainst(int64_t attackerId) {
  auto& global = the<GlobalVar>();
  if (isOnOwnSide(attackerId)) return;
  global.lastAttackSelfId = attackerId;
  ThingPlayer* selected = the<ThingUtil>().getThingById(global.selectedId);
  if (selected && FightControl::canAttack(selected)) return;
  if (ThingPlayer* attacker = the<ThingUtil>().getThingById(attackerId)) attacker->setSelected(true);
}

void activeFightPlay(const Proto80400201& notice) {
  const auto vo = attackIn(notice);
  vo->targetId = notice.target_id;
  vo->attack_step = notice.skill_step;
  vo->add_time = float(notice.add_tick);
  if (singlesOutOwnRole(*vo)) turnAgainst(whoAnswersFor(vo->attackId));
  FightPlay::playSkill(vo);
}

void onOtherAttacked(const Proto80400220& notice) { FightPlay::playOtherAttacked(attackIn(notice)); }

void OnWingSkill(const Proto80400223& notice) {
  constexpr std::pair<int, int> textsBySkill[]{{420000001, 106524}, {420000002, 106525}, {420000003, 106526},
                                               {420010004, 106527}, {420000005, 106528}, {420000006, 106529}};
  const auto vo = attackIn(notice);
  vo->otherSkill = notice.type;
  FightPlay::playOtherSkill(vo);
  if (notice.type == AttackVO::ofTalisman || !the<PlayerData>().isRole(notice.fighter_id)) return;
  AppFacade::Instance().SendNotification("OnWingSkill",
                                         Table{{"skill_id", notice.skill_id}, {"last_time", notice.last}});
  for (auto [skill, text] : textsBySkill) {
    if (skill == notice.skill_id) showAlertLine(text);
  }
}

void onCancelSkill(const Proto80400113& notice) {
  the<ThingUtil>().cancelSkill(notice.mover_id, notice.skill_id, notice.stop_by_buff);
}

// ---- what comes of them

void onLastFight(const Proto80400915& notice) {
  auto* killer = the<ThingUtil>().get<AnimalPlayer>(notice.attackor_id);
  if (killer && the<PlayerData>().isRole(notice.attackor_id)) killer->lastFight(notice.defender_id);
}

void onBeAttacted(const Proto80400375& notice) {
  showAlertLine(107606, {notice.attackor});
  if (EffectAlert* alert = EffectAlert::show("gui_weixian")) {
    alert->y = 0;
    alert->scale = {the<Application>().screenWidth, 1, 1};
  }
  the<GlobalVar>().lastAttackSelfId = notice.attackor_id;
}

void onKillUser(const Proto80401103& notice) { showAlertLine(107605, {notice.bekilled_name}); }

struct LastAnnouncedKiller {
  int64_t role_id = 0;
};

void onKillShow(const Proto80400229& notice) {
  if (the<PlayerData>().isRole(notice.role_id)) return;
  if (std::exchange(the<LastAnnouncedKiller>().role_id, notice.role_id) == notice.role_id) return;
  showAlertLine(110473, {notice.role_name});
}

// ---- bosses

void setBossShown(int64_t id, bool isShown) {
  ThingPlayer* boss = the<ThingUtil>().getThingById(id);
  if (!boss) return;
  boss->data()->canSelect = isShown;
  boss->SetActive(isShown);
}

void onShowHideBoss(const Proto80400235& notice) {
  const bool isSwap = notice.flag == 1;
  setBossShown(isSwap ? notice.hide_ai_id : notice.show_ai_id, !isSwap);
  ThingPlayer* boss = the<ThingUtil>().getThingById(notice.show_ai_id);
  if (!boss) return;
  if (isSwap) {
    boss->data()->setNickname(filled("[ff0000]{0}[-]", {notice.show_ai_name}));
    boss->updateDisplayName(notice.show_ai_name);
  }
  boss->setSelected(true);
}

void onShowBossSkillBar(const Proto80400213&) { logError("未处理的消息80400213"); }

void onHideBossSkillBar(int) { AppFacade::Instance().SendNotification("showBossSkillBar"); }

}  // namespace

void listenToFightPushes() {
  onMessage(activeFightPlay);
  onMessage(onOtherAttacked);
  onMessage(OnWingSkill);
  onMessage(onCancelSkill);
  onMessage(onLastFight);
  onMessage(onBeAttacted);
  onMessage(onKillUser);
  onSuccess(onKillShow);
  onSuccess(onShowHideBoss);
  onMessage(onShowBossSkillBar);
  onMessage(80400218, &onHideBossSkillBar);
  ignoreMessage(80400911);
  ignoreMessage(80400914);
}

}  // namespace client
