#include "world/game_world.h"

#include "actors/model/utils.h"
#include "actors/own/role_player.h"
#include "audio/sounds/audio_manager.h"
#include "combat/skills/skill_config.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/widget.h"
#include "records/things/player_data.h"
#include "resources/loading/load_manager.h"
#include "world/camera/camera_rig.h"
#include "world/camera/camera_view_handle.h"
#include "world/fps_control.h"
#include "world/registry/thing_util.h"

namespace client {

// ---- its beginning

static void cullThings() { the<ThingUtil>().eachThing(); }
static void updateServerTime() { the<TimeManager>().update(); }

void GameWorld::init() {
  the<GlobalVar>().gameWorld = this;
  initCamera();
  if (ended()) return;  // the scripts have heard of the camera
  the<SkillConfig>().initSkillLock();
  the<AudioManager>().init();
  initClickLayer();
  the<GlobalVar>().thingContainer = &container_;
  the<LoadManager>().MAX_INVOKE_COUNT = LoadManager::MAX_INVOKE_COUNT_SCENE;
  FrameTimerManager::frames().add(3, 0, Tick::to<&cullThings>());
  FrameTimerManager::frames().add(20, 0, Tick::to<&updateServerTime>());
  marker_.build();
  sceneChange(the<PlayerData>().role().sceneId, true);
}

void GameWorld::initCamera() {
  Camera* camera = the<CameraRig>().camera();
  if (!camera) return;
  camera->setEnabled(true);
  camera->farClip = defaultFarClip;
  cameraViewHandle_ = &camera->node().getOrAdd<CameraViewHandle>();
  cameraViewHandle_->initData();
}

// An invisible sheet behind all windows.
void GameWorld::initClickLayer() {
  Node* layer = the<Scenes>().find("mapClick");
  if (!layer) return logWarning("The scene has no node \"mapClick\": taps don't reach the world");
  auto* collider = layer->get<BoxCollider>();
  if (!collider) {
    collider = &layer->add<BoxCollider>();
    collider->isTrigger = true;
    collider->center = {0, 0, 30};
    collider->size = {1500, 1000, 0};
    layer->add<Widget>().setDepth(-30);
  }
  fpsControl_ = &layer->getOrAdd<FpsControl>();
  collider->setEnabled(true);
  the<GlobalVar>().mapClickCollider = collider;
  EventListener::of(*layer).click = Callback<void(Node*)>(this, [this](Node*) {
    const Press* press = the<UiEvents>().current();
    onClick(press ? press->position : the<Input>().pointer());
  });
}

void GameWorld::EnableFpsControl(bool isEnable) {
  if (fpsControl_) fpsControl_->setEnabled(isEnable);
}

// ---- its end. Its jobs and its click handler are no longer called once it has ended.

void GameWorld::destroy() {
  change_ = nullptr;
  quickSwitch_ = nullptr;
  endSceneChange();
  the<TimeManager>().refreshServerTime = nullptr;
  the<ThingUtil>().isWatchStatue = false;
  marker_.remove();
  if (cameraViewHandle_) cameraViewHandle_->destroy();
  the<CameraRig>().switchOff();

  auto& global = the<GlobalVar>();
  if (global.mapClickCollider) global.mapClickCollider->setEnabled(false);
  if (global.player) global.player->dispose();
  global.player = nullptr;
  container_.dispose();
  container_.end();
  end();
}

// ---- the view

bool GameWorld::isInView(float x, float z, float radius) const {
  return isInView2(Utils::GetGround({x, 0, z}), radius);
}

bool GameWorld::isInView2(glm::vec3 center, float radius) const {
  if (const Camera* camera = the<CameraRig>().camera()) zFrustum_.CalcZFrustumPanel(*camera);
  return zFrustum_.IsZFrustumInSphere(center, radius);
}

}  // namespace client
