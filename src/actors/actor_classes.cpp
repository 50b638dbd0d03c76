#include "actors/actor_classes.h"

#include "actors/paths/map_config.h"
#include "engine/classes/classes.h"

namespace client {

void addActorClasses() {
  auto& classes = the<Classes>();
  classes.add<MapConfig>();
}

}  // namespace client
