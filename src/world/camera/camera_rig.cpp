/*
 * Finds the world's camera by its path and derives pivot and root from it as parent and
 * grandparent. Callers ask again each time instead of keeping pointers, and `switchOff` clears the
 * effects before it disables the camera.
 */
#include "world/camera/camera_rig.h"

#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "world/camera/camera_control.h"
#include "world/camera/passthough_effect.h"
#include "world/camera/radial_blur.h"

namespace client {

Camera* CameraRig::camera() {
  if (camera_) return camera_.get();
  constexpr auto path = "camRoot/camRoot2/Main Camera";
  // Searched again once the remembered camera has ended. The main camera taken as a substitute
  // below is remembered too, so the rig is not looked for while that one lives.
  const Node* node = the<Scenes>().find(path);
  camera_ = node ? node->get<Camera>() : nullptr;
  if (camera_) return camera_.get();
  if (!std::exchange(missed_, true)) logWarning("The scene has no camera rig: {}", path);
  camera_ = Camera::main();
  return camera_.get();
}

Node* CameraRig::pivot() { return camera() ? camera()->node().parent() : nullptr; }
Node* CameraRig::root() { return pivot() ? pivot()->parent() : nullptr; }

void CameraRig::switchOff() {
  for (Camera* each : Camera::all()) RadialBlur::Hide("", &each->node());  // its steps end with the world's timers
  if (!camera()) return;
  Node& eye = camera()->node();
  RadialBlur::Hide("", &eye);  // scripts may have switched this camera off
  if (auto* ripple = eye.get<PassthoughEffect>()) ripple->destroy();
  // Has to find the root through the camera, and puts its position and field of view back.
  if (CameraControl* control = CameraControl::Instance()) control->endPullAndShake();
  camera()->setEnabled(false);
}

}  // namespace client
