#include "world/camera/camera_rig.h"

#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"

namespace client {

Camera* CameraRig::camera() {
  if (camera_) return camera_.get();
  constexpr auto path = "camRoot/camRoot2/Main Camera";
  const Node* node = the<Scenes>().find(path);
  camera_ = node ? node->get<Camera>() : nullptr;
  if (camera_) return camera_.get();
  if (!std::exchange(missed_, true)) logWarning("The scene has no camera rig: {}", path);
  camera_ = Camera::main();
  return camera_.get();
}

Node* CameraRig::pivot() { return camera() ? camera()->node().parent() : nullptr; }
Node* CameraRig::root() { return pivot() ? pivot()->parent() : nullptr; }

}  // namespace client
