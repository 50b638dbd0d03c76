#include "world/game_world.h"

#include "actors/living/role_player.h"
#include "actors/model/utils.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "world/camera/camera_rig.h"
#include "world/camera/camera_view_handle.h"
#include "world/camera/radial_blur.h"
#include "world/registry/thing_util.h"

namespace client {

// LATER(GameWorld): all that is not about the view, here and in `destroy`
void GameWorld::init() {
  initCamera();
  FrameTimerManager::frames().add(3, 0, Tick::to<&GameWorld::cull>(this));
}

void GameWorld::initCamera() {
  Camera* camera = the<CameraRig>().camera();
  if (!camera) return;
  camera->setEnabled(true);
  camera->farClip = 30;
  if (!viewHandle_) viewHandle_ = &camera->node().add<CameraViewHandle>();
  viewHandle_->initData();
}

void GameWorld::cull() { the<ThingUtil>().eachThing(); }

void GameWorld::destroy() {
  if (viewHandle_) viewHandle_->destroy();
  if (Camera* camera = the<CameraRig>().camera()) {
    RadialBlur::Hide("", &camera->node());  // its steps end with the world's timers
    camera->setEnabled(false);
  }
  if (RolePlayer* player = the<GlobalVar>().player.get()) player->dispose();
  the<GlobalVar>().player = nullptr;
  the<ThingUtil>().removeAll();
}

bool GameWorld::isInView(float x, float z, float radius) const {
  return isInView2(Utils::GetGround({x, 0, z}), radius);
}

void GameWorld::CalcZFrustumPanel() {
  if (const Camera* camera = the<CameraRig>().camera()) zFrustum.CalcZFrustumPanel(*camera);
}

}  // namespace client
