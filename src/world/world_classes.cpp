#include "world/world_classes.h"

#include "actors/data/thing_data.h"
#include "actors/living/role_player.h"
#include "actors/things/npc_player.h"
#include "core/global_var.h"
#include "core/scripts/lua_util.h"
#include "engine/classes/classes.h"
#include "world/camera/camera_control.h"
#include "world/camera/camera_view_handle.h"
#include "world/game_world.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

// Lists of ids as texts. An NPC in both ends hidden.
void UpdateNpcState(const Value::List& showNpcList, const Value::List& hideNpcList) {
  the<ThingUtil>().things().each([&](int64_t id, ThingPlayer& thing) {
    auto* npc = thing.data()->kind == AnKind::NPC ? dynamic_cast<NpcPlayer*>(&thing) : nullptr;
    if (!npc) return;
    auto isIn = [text = Value(std::to_string(id))](const Value::List& list) {
      return std::find(list.begin(), list.end(), text) != list.end();
    };
    if (isIn(showNpcList)) npc->SetNpcActive(false);
    if (isIn(hideNpcList)) npc->SetNpcActive(true);
  });
}

void FollowOwnPlayer() {
  const RolePlayer* player = the<GlobalVar>().player.get();
  CameraControl* camera = CameraControl::Instance();
  if (player && camera) camera->SetFollowTarget(player->avatar());
}

void RestoreNormalCamera() {
  const GameWorld* world = the<GlobalVar>().gameWorld.get();
  if (CameraViewHandle* view = world ? world->getCameraViewHandle() : nullptr) view->RestoreNormalCamera();
}

void describeThings(Class<LuaUtil> c) {
  c.classMethod<&UpdateNpcState>("UpdateNpcState")
      .classMethod<&FollowOwnPlayer>("SetFollowTarget")
      .classMethod<&RestoreNormalCamera>("RestoreNormalCamera");
}

}  // namespace

void addWorldClasses() {
  auto& classes = the<Classes>();
  classes.add<ThingUtil>();
  classes.extend<LuaUtil, &describeThings>();
}

}  // namespace client
