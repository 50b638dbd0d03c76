#include "actors/own/player_click.h"

#include "actors/own/role_player.h"
#include "combat/fights/fight_control.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "records/role/fu_ben_util.h"
#include "records/things/player_data.h"
#include "ui/windows/main_win_util.h"

namespace client {
namespace {

// The scripts, who were asked on the way, may have ended either.
void orderPlayerTo(ThingPlayer& target, RolePlayer::MoveType type) {
  RolePlayer* player = the<GlobalVar>().player.get();
  if (player && !target.gone()) player->moveToObject(Ref<ThingPlayer>(&target), type);
}

void attackTapped(AnimalPlayer& target) {
  if (target.isDead) return;
  if (!target.selected() && the<MainWinUtil>().canSelected(&target)) target.setSelected(true);
  orderPlayerTo(target, FightControl::canCollect(target.data().get()) ? RolePlayer::PRODUCE : RolePlayer::FIGHT);
}

void showHeadOf(AnimalPlayer& user) {
  the<GlobalVar>().selectedId = user.data()->roleId;
  if (the<PlayerData>().sceneId() != FuBenUtil::RI_YUE_ZHENG_HUI) user.setSelected(true);
  AppFacade::Instance().SendNotification("showNpcHead", user.data());
}

}  // namespace

void PlayerClick::clickThing(ThingPlayer& target) {
  if (!target.data() || the<GlobalVar>().player.get() == &target) return;
  if (auto* living = dynamic_cast<AnimalPlayer*>(&target)) {
    if (FightControl::canAttack(living)) return attackTapped(*living);
    if (dynamic_cast<UserPlayer*>(living) && the<MainWinUtil>().canSelected(living)) return showHeadOf(*living);
    living->setSelected(true);
  }
  orderPlayerTo(target, RolePlayer::VIEW);
}

}  // namespace client
