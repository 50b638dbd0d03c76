#include "world/world_classes.h"

#include "core/global_var.h"
#include "core/scripts/lua_util.h"
#include "engine/classes/classes.h"
#include "world/game_world.h"
#include "world/hud/joystick.h"
#include "world/hud/min_map_point.h"
#include "world/registry/thing_util.h"
#include "world/scenes/world_map_util.h"
#include "world/world_services.h"

namespace client {
namespace {

// The scripts can tell whether they are there, and no more.
void describeWorld(Class<GlobalVar> c) {
  c.field<&GlobalVar::gameWorld>("gameWorld").field<&GlobalVar::thingContainer>("thingContainer");
}

void describeJoystick(Class<LuaUtil> c) {
  c.classMethod<[](Node& go) { go.add<Joystick>(); }>("AddJoystick");
}

}  // namespace

void addWorldClasses() {
  auto& classes = the<Classes>();
  classes.add<ThingUtil, WorldMapUtil, BaseVo, MinMapPoint>();
  classes.extend<GlobalVar, &describeWorld>();
  classes.extend<LuaUtil, &describeWorldServices>();
  classes.extend<LuaUtil, &describeJoystick>();
}

}  // namespace client
