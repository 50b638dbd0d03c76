#include "actors/actor_classes.h"

#include "actors/data/player_data.h"
#include "actors/data/sc_data.h"
#include "actors/paths/map_config.h"
#include "engine/classes/classes.h"

namespace client {

void addActorClasses() {
  auto& classes = the<Classes>();
  classes.add<ThingData, AnData, UsData, RoleData, ScData, ExitData, PlayerData>();
  classes.add<MapConfig>();
}

}  // namespace client
