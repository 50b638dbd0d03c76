#include "world/world_services.h"

#include "actors/own/move_util.h"
#include "actors/own/player_connect.h"
#include "actors/own/role_player.h"
#include "actors/things/npc_player.h"
#include "core/global_var.h"
#include "core/hub/alert_line.h"
#include "core/scripts/lua_util.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/space/camera.h"
#include "engine/ui/touches/ui_events.h"
#include "paths/map_util.h"
#include "records/things/an_category.h"
#include "records/things/player_data.h"
#include "records/things/sc_data.h"
#include "resources/loading/load_manager.h"
#include "world/camera/camera_control.h"
#include "world/camera/camera_rig.h"
#include "world/camera/camera_view_handle.h"
#include "world/game_world.h"
#include "world/registry/thing_util.h"
#include "world/scenes/scene_cells.h"

namespace client {
namespace {

// ---- the camera

void RestoreNormalCamera() {
  if (CameraViewHandle* handle = CameraViewHandle::ofWorld()) handle->RestoreNormalCamera();
}

void AdjustCamera(glm::vec3 rootPosition, glm::vec3 pivotPosition, glm::vec3 pivotAngles) {
  CameraControl* control = CameraControl::Instance();
  if (!control) return;
  if (control->GetFollowTarget()) control->SetFollowTarget(nullptr);
  control->node().setPosition(rootPosition);
  the<CameraRig>().pivot()->setPosition(pivotPosition);
  the<CameraRig>().pivot()->setAngles(pivotAngles);
}

// Where in a node of the user interface the head of a scene object is seen.
glm::vec3 ReturnTargetPos(const Node& go, const Node& parent) {
  const Camera *world = the<CameraRig>().camera(), *screen = the<UiEvents>().camera();
  if (!the<GlobalVar>().gameWorld || !world || !screen) return glm::vec3(0);
  const glm::vec2 seen = world->worldToScreen(go.worldPosition() - glm::vec3(0, 1.5f, 0));
  return parent.toLocal(screen->screenToWorld({seen, 0}));
}

// ---- scenes

template <auto method, class... Arguments>
void inWorld(Arguments... arguments) {
  if (GameWorld* world = the<GlobalVar>().gameWorld.get()) (world->*method)(arguments...);
}

// The button for a player who is stuck.
void OnBlockBtnClick() {
  auto& global = the<GlobalVar>();
  global.isDramaing = global.isMovingCam = false;
  if (!global.player) return;
  if (!MapUtil::isBlocked(global.player->getCurrPos())) {
    constexpr int isNotStuck = 101824;
    return showAlertLine(isNotStuck);
  }
  PlayerConnect::sPlayerBlockPoint(Table{{"type", 0}, {"pixel_x", 0}, {"pixel_y", 0}});
}

// The lists hold ids as texts. An NPC that stands in both is hidden.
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

// ---- scene effects

void ChangeSceneEffect() {
  if (ThingContainer* container = the<GlobalVar>().thingContainer.get()) container->sceneEffectChange();
}

std::shared_ptr<ScData> sceneEffectAt(int64_t roleId, std::string src, glm::vec3 position) {
  auto effect = std::make_shared<ScData>();
  effect->roleId = roleId;
  effect->kind = AnKind::EFFECT;
  effect->setCategory(AnCategory::SCENE_EFFECT);
  effect->setSrcCid(std::move(src));
  effect->px = position.x;
  effect->ph = position.y;
  effect->py = position.z;
  return effect;
}

constexpr int64_t innerCityRing = 666, outerCityRing = 777;

void SetCityArgumentEffect() {
  if (!the<GlobalVar>().gameWorld || the<ThingUtil>().getThingById(innerCityRing)) return;
  auto addRing = [](int64_t roleId, const char* src, glm::vec3 position, float radius, float scale) {
    const auto ring = sceneEffectAt(roleId, src, position);
    ring->dir = 180;
    ring->rotation = {0, 0, 180};
    ring->sphereRadius = radius;
    ring->scale = glm::vec3(scale);
    the<ThingUtil>().addEffect(ring);
  };
  addRing(innerCityRing, "safecylinderpurple", {93, -2.6f, 137.4f}, 6, 0.9f);
  addRing(outerCityRing, "safecylinderblue", {93, -1.5f, 137}, 14, 1);
}

void SetRemoveCityArgumentEffect() {
  the<ThingUtil>().removeThing(innerCityRing, true);
  the<ThingUtil>().removeThing(outerCityRing, true);
}

// In these rows "py" is the height and "ph" lies on the ground.
std::shared_ptr<ScData> barrierOf(const Json& row, int64_t roleId) {
  const auto barrier = sceneEffectAt(roleId, row["src"].toText(),
                                     {neededNumber(row, "px"), neededNumber(row, "py"), neededNumber(row, "ph")});
  barrier->scale = isTriple(row["scale"]) ? neededTriple(row, "scale") : glm::vec3(numberOr(row, "scale", 1), 1, 1);
  barrier->rotation = rotationIn(row);
  return barrier;
}

constexpr int64_t barrierId(int64_t wave) { return wave + 99; }

// Puts up the barrier of a dungeon's wave, and takes away the one before the last wave's.
void LoadEffect(int wave, int lastWave) {
  if (!the<GlobalVar>().gameWorld) return;
  const Json row = MapUtil::getEffects(the<PlayerData>().sceneId())[int64_t(wave) - 1];
  if (row.isNull()) return the<ThingUtil>().removeThing(barrierId(int64_t(wave) - 1), true);
  guarded("The barrier of a wave", [&] { the<ThingUtil>().addEffect(barrierOf(row, barrierId(wave))); });
  the<ThingUtil>().removeThing(barrierId(int64_t(lastWave) - 1), true);
}

}  // namespace

void describeWorldServices(Class<LuaUtil> c) {
  c.classMethod<&RestoreNormalCamera>("RestoreNormalCamera")
      .classMethod<&AdjustCamera>("AdjustCamera")
      .classMethod<&CameraControl::followOwnPlayer>("SetFollowTarget")
      .classMethod<&ReturnTargetPos>("ReturnTargetPos")
      .classMethod<&MoveUtil::canMove>("CanMove")
      .classMethod<&inWorld<&GameWorld::sceneChange, int, bool>>("SceneChange")
      .classMethod<&inWorld<&GameWorld::changeQuickFuben, int>>("ChangeQuickFuben")
      .classMethod<&inWorld<&GameWorld::ExitQuickFuben, int>>("ExitQuickFuben")
      .classMethod<&OnBlockBtnClick>("OnBlockBtnClick")
      .classMethod<&UpdateNpcState>("UpdateNpcState")
      .classMethod<&ChangeSceneEffect>("ChangeSceneEffect")
      .classMethod<&SetCityArgumentEffect>("SetCityArgumentEffect")
      .classMethod<&SetRemoveCityArgumentEffect>("SetRemoveCityArgumentEffect")
      .classMethod<&LoadEffect>("LoadEffect")
      .classMethod<[](const std::string& role) { the<LoadManager>().RemoveAllImgResouces(role); }>(
          "RemoveAllImgResouces");
}

}  // namespace client
