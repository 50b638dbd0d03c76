#include "actors/actor_classes.h"

#include "actors/data/player_data.h"
#include "actors/data/sc_data.h"
#include "actors/layers/mount.h"
#include "actors/layers/user_weapon.h"
#include "actors/layers/wing.h"
#include "actors/living/role_player.h"
#include "actors/model/animation_listener.h"
#include "actors/model/model_effect.h"
#include "actors/model/model_follower.h"
#include "actors/model/rotate.h"
#include "actors/paths/map_config.h"
#include "actors/plates/player_info_prefab.h"
#include "actors/things/exit_effect.h"
#include "core/global_var.h"
#include "engine/classes/classes.h"

namespace client {
namespace {

void describePlayer(Class<GlobalVar> c) {
  c.field<&GlobalVar::player>("player").classProperty<&RolePlayer::sharedPath, &RolePlayer::setSharedPath>(
      "allPlayerWalkingPath");
}

}  // namespace

void addActorClasses() {
  auto& classes = the<Classes>();
  classes.add<ThingData, AnData, UsData, RoleData, ScData, ExitData, PlayerData>();
  classes.add<ModelObject, ModelWidget, ModelEffect, AnimationListener, ModelFollower, Rotate>();
  classes.add<ThingPlayer, ExitEffect, AnimalPlayer, UserPlayer, RolePlayer>();
  classes.add<UserWeapon, Wing, Mount, PlayerInfoPrefab>();
  classes.add<MapConfig>();
  classes.extend<GlobalVar, &describePlayer>();
}

}  // namespace client
