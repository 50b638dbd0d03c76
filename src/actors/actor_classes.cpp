#include "actors/actor_classes.h"

#include "actors/layers/mount.h"
#include "actors/layers/user_weapon.h"
#include "actors/layers/wing.h"
#include "actors/model/animation_listener.h"
#include "actors/model/model_effect.h"
#include "actors/model/model_follower.h"
#include "actors/model/rotate.h"
#include "actors/model/sequence_frame.h"
#include "actors/own/role_player.h"
#include "actors/plates/player_info_prefab.h"
#include "actors/things/exit_effect.h"
#include "core/global_var.h"
#include "engine/classes/classes.h"
#include "paths/map_config.h"
#include "records/things/us_data.h"
#include "ui/windows/main_win_util.h"

namespace client {
namespace {

void describePlayer(Class<GlobalVar> c) {
  c.field<&GlobalVar::player>("player").classProperty<&RolePlayer::sharedPathForScripts, &RolePlayer::setSharedPath>(
      "allPlayerWalkingPath");
}

bool IsSameFaction(UsData& self, UserPlayer& user) { return user.usData() && self.IsSameFaction(*user.usData()); }
void describeGuildOfActor(Class<UsData> c) { c.method<&IsSameFaction>("IsSameFaction"); }

bool canSelected(MainWinUtil& windows, ThingPlayer* model) { return windows.canSelected(model); }
void describeSelection(Class<MainWinUtil> c) { c.method<&canSelected>("canSelected"); }

}  // namespace

void addActorClasses() {
  auto& classes = the<Classes>();
  classes.add<ModelObject, ModelWidget, ModelEffect, AnimationListener, ModelFollower, Rotate, SequenceFrame>();
  classes.add<ThingPlayer, ExitEffect, AnimalPlayer, UserPlayer, RolePlayer>();
  classes.add<UserWeapon, Wing, Mount, PlayerInfoPrefab>();
  classes.add<MapConfig>();
  classes.extend<GlobalVar, &describePlayer>();
  classes.extend<UsData, &describeGuildOfActor>();
  classes.extend<MainWinUtil, &describeSelection>();
}

}  // namespace client
