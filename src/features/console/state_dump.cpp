/*
 * Collects the state of the scene, the own player and the camera into one text. stateDump() owns
 * the string and hands it down by reference to dumpAll() and dumpPlayer(), which only append to
 * it. So whatever was written before an exception is kept, and the order of the appends decides
 * how much a failed dump still tells.
 */
#include "features/console/state_dump.h"

#include <fmt/format.h>

#include "actors/own/move_util.h"
#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/stage/loaded_scenes.h"
#include "paths/map_config.h"
#include "records/things/player_data.h"
#include "world/camera/camera_control.h"
#include "world/camera/camera_rig.h"

namespace client {
namespace {

const char* flagWord(bool flag) { return flag ? "True" : "False"; }
const char* presence(const void* object) { return object ? "ok" : "null"; }
// One decimal for each coordinate: (1, 2.5, -3) gives "(1.0, 2.5, -3.0)".
std::string pointWords(glm::vec3 point) { return fmt::format("({:.1f}, {:.1f}, {:.1f})", point.x, point.y, point.z); }

// The avatar and the model may each be null. Both are reported as "ok" or "null" first, and the
// details that need them follow only if they exist.
void dumpPlayer(const RolePlayer& player, std::string& text) {
  const Node *root = player.avatar(), *model = player.model();
  text += fmt::format(",isMove:{},inView: {},currPos: ({:.1f}, {:.1f}) ,avatar: {} ,self: {}",
                      flagWord(player.isMove()), flagWord(player.inView), player.currentPoint().x,
                      player.currentPoint().y, presence(root), presence(model));
  if (root)
    text += fmt::format("  ,localPos: {}\n   avatarActive: {}", pointWords(root->position()), flagWord(root->active()));
  if (root && model) {
    text += fmt::format("  ,selfActive: {}", flagWord(model->active()));
    // Lists the direct children of the model with their own active flags; deeper nodes are left
    // out.
    for (const auto& part : model->children()) text += fmt::format("  ,{}: {}", part->name, flagWord(part->active()));
  }
  text += fmt::format("\n,CanMove:{},IsAttacking:{},fight_state:{},actionState:{},actionID:{}",
                      flagWord(player.CanMove()), flagWord(player.IsAttacking()), the<PlayerData>().role().fight_state,
                      player.actionType, player.actionID());
}

void dumpAll(std::string& text) {
  const auto& global = the<GlobalVar>();
  text += fmt::format("curr info:\n,sceneId:{} ,isDramaing:{},isMovingCam:{},canMove:{}", the<MapConfig>().currSceneId,
                      flagWord(global.isDramaing), flagWord(global.isMovingCam), flagWord(MoveUtil::canMove()));
  const RoleData* role = the<PlayerData>().data.get();
  text += fmt::format("\n,PlayerData: {}", presence(role));
  // A missing role is reported as "null" above and its position skipped, so the dump goes on to
  // the player.
  if (role) text += fmt::format(",currPos: {},{}", role->px, role->py);
  text += fmt::format("\n,GlobalVar.player: {}", presence(global.player.get()));
  if (global.player) dumpPlayer(*global.player, text);

  const Ref<Camera> camera = the<CameraRig>().camera();
  const Ref<CameraControl> control = CameraControl::Instance();
  text += fmt::format("\n,camPos:{},followTarget:{}", pointWords(camera->node().position()),
                      presence(control->GetFollowTarget()));
  text += "\nall scene:";
  // Each name brings its own comma in front, so without loaded scenes the list is just empty.
  for (const std::string& name : the<LoadedScenes>().names()) text += "," + name;
  text += ",    activeScene:" + the<LoadedScenes>().activeName();
  text += fmt::format("\n,mapClickCollider:ok,enabled:{}", flagWord(global.mapClickCollider->enabled()));
  text += fmt::format("\nspeed:{}", the<PlayerData>().role().spd);
}

}  // namespace

std::string stateDump() {
  std::string text;
  try {
    // The text lives outside the try block, so a failure halfway returns the finished part,
    // followed by whether a player existed and the exception's message.
    dumpAll(text);
  } catch (const std::exception& failure) {
    text +=
        fmt::format("\n,输出信息时报错：{},\nerrorInfo:{}", the<GlobalVar>().player ? "有" : "没有", failure.what());
  }
  return text;
}

}  // namespace client
