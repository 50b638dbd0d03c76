/*
 * Keeps the camera rig on the followed actor and plays pulls and shakes on the rig's camera.
 * Following moves the root, a shake moves the camera's own node and a pull changes the field of
 * view, so they do not overwrite each other. A pull is kept as degrees on top of the view that
 * other code sets. `begin` is where one pull replaces another, and a shake turns a running pull
 * into its way back.
 */
#include "world/camera/camera_control.h"

#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "engine/tween/tweens.h"
#include "world/camera/camera_rig.h"

namespace client {

// A shake runs on the node, so stopping the tweens of the camera alone would miss it. The pull is
// ended through `pull_` instead.
static void killTweensOf(const Camera& camera) {
  the<Tweens>().kill(camera);
  the<Tweens>().kill(camera.node());
}

CameraControl* CameraControl::Instance() {
  Node* root = the<CameraRig>().root();
  return root ? &root->getOrAdd<CameraControl>() : nullptr;
}

// ---- following

void CameraControl::SetFollowTarget(Node* target) {
  const bool isAnother = followTarget_ != target;
  followTarget_ = target;
  // Without a target the component is off, and the rig stays where it is.
  setEnabled(target);
  if (!target) return logInfo("followTarget is null!");
  if (isAnother && !the<GlobalVar>().isMovingCam) MoveToFollowTarget();
}

void CameraControl::followOwnPlayer() {
  const RolePlayer* player = the<GlobalVar>().player.get();
  CameraControl* control = player && player->avatar() ? Instance() : nullptr;
  if (control) control->SetFollowTarget(player->avatar());
}

void CameraControl::onLateFrame() {
  if (!followTarget_ || the<GlobalVar>().isMovingCam) return;
  // Compares the squared distance, so the rig ignores offsets below about 0.003 units.
  const glm::vec3 way = followTarget_->worldPosition() - node().worldPosition();
  if (glm::dot(way, way) >= 0.00001f) MoveToFollowTarget();
}

void CameraControl::MoveToFollowTarget() {
  if (followTarget_) MoveToTarget(followTarget_->worldPosition());
}

void CameraControl::MoveToTarget(glm::vec3 targetPos) { node().setWorldPosition(targetPos); }

// ---- fights

void CameraControl::PullCamera(int delay, int lastFrame, float fieldOfView) {
  constexpr float ticksPerSecond = 30;
  const float seconds = float(lastFrame) / ticksPerSecond;
  // Starts from the degrees already in effect, so a pull that replaces another does not jump. With
  // `lastFrame` 15, widening and narrowing take half a second each.
  Tween &wider = tweenPull(pulledBy_, fieldOfView, seconds), &back = tweenPull(fieldOfView, 0, seconds);
  begin(the<Tweens>().sequence().append(wider).append(back.with(Ease::inQuad)).after(float(delay) / ticksPerSecond));
}

Tween& CameraControl::tweenPull(float from, float to, float seconds) {
  return the<Tweens>().value(from, to, seconds, Callback<void(float)>::to<&CameraControl::pullBy>(this));
}

// However a pull ends, nothing of it stays.
void CameraControl::begin(Tween& pull) {
  // Killing the old pull sets the degrees to 0 through its `whenKilled`, so they are saved before
  // and put back after.
  const float already = pulledBy_;
  if (pull_) pull_->kill();
  pullBy(already);
  pull_ = &pull.whenKilled({this, [this] { pullBy(0); }});
}

// Adds to whatever the view is otherwise: the player, the scripts and other skills may change that meanwhile.
void CameraControl::pullBy(float degrees) {
  Camera* camera = the<CameraRig>().camera();
  if (!camera) return;
  // A view that differs from the last sum was changed by someone else, and that change is kept.
  // With 60 + 5 degrees set and 70 found, the base becomes 65, and a pull of 6 gives 71.
  const bool isChanged = camera->fieldOfView != unpulled_ + pulledBy_;
  if (isChanged) unpulled_ = camera->fieldOfView - pulledBy_;
  camera->fieldOfView = unpulled_ + (pulledBy_ = degrees);
}

void CameraControl::ShakePosition(float duration, float strength) {
  constexpr float rest = 0.3f, wayBack = 0.5f;  // seconds
  Camera* camera = the<CameraRig>().camera();
  if (!camera) return;
  killTweensOf(*camera);
  // The view holds its degrees during the shake and the rest. A shake of 0.4 seconds starts the
  // way back at 0.7 and ends it at 1.2.
  if (pull_) begin(tweenPull(pulledBy_, 0, wayBack).after(duration + rest));
  Node& eye = camera->node();
  the<Tweens>().shake(eye, duration, strength).whenComplete({&eye, [&eye] { eye.setPosition(glm::vec3(0)); }});
}

void CameraControl::endPullAndShake() {
  if (Camera* camera = the<CameraRig>().camera()) {
    killTweensOf(*camera);
    // A shake that is cut short does not reach its `whenComplete`, so the node is put back here.
    camera->node().setPosition(glm::vec3(0));
  }
  if (pull_) pull_->kill();
}

}  // namespace client
