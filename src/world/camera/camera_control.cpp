#include "world/camera/camera_control.h"

#include "core/global_var.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "engine/tween/tweens.h"
#include "world/camera/camera_rig.h"

namespace client {

CameraControl* CameraControl::Instance() {
  Node* root = the<CameraRig>().root();
  return root ? &root->getOrAdd<CameraControl>() : nullptr;
}

// ---- following

void CameraControl::SetFollowTarget(Node* target) {
  const bool isAnother = followTarget_ != target;
  followTarget_ = target;
  setEnabled(target);
  if (!target) return logInfo("followTarget is null!");
  if (isAnother && !the<GlobalVar>().isMovingCam) MoveToFollowTarget();
}

void CameraControl::onLateFrame() {
  if (!followTarget_ || the<GlobalVar>().isMovingCam) return;
  const glm::vec3 way = followTarget_->worldPosition() - node().worldPosition();
  if (glm::dot(way, way) >= 0.00001f) MoveToFollowTarget();
}

void CameraControl::MoveToFollowTarget() {
  if (followTarget_) MoveToTarget(followTarget_->worldPosition());
}

void CameraControl::MoveToTarget(glm::vec3 targetPos) { node().setWorldPosition(targetPos); }

// ---- fights

void CameraControl::PullCamera(int delay, int lastFrame, float fieldOfView) {
  Camera* camera = the<CameraRig>().camera();
  if (!camera) return;
  constexpr float ticksPerSecond = 30;
  the<Tweens>()
      .fieldOfView(*camera, camera->fieldOfView + fieldOfView, float(lastFrame) / ticksPerSecond)
      .after(float(delay) / ticksPerSecond)
      .loop(2, Tween::Loop::backAndForth);
}

void CameraControl::ShakePosition(float duration, float strength) {
  Camera* camera = the<CameraRig>().camera();
  if (!camera) return;
  KillTweens();
  Node& eye = camera->node();
  the<Tweens>().shake(eye, duration, strength).whenComplete({&eye, [&eye] { eye.setPosition(glm::vec3(0)); }});
}

void CameraControl::KillTweens() {
  const Camera* camera = the<CameraRig>().camera();
  if (!camera) return;
  the<Tweens>().kill(*camera);
  the<Tweens>().kill(camera->node());
}

}  // namespace client
