#pragma once
#include <glm/vec3.hpp>

#include "engine/scenes/component.h"

namespace client {

// On the root of the camera rig: keeps the rig on the followed actor, and plays the shakes and pulls of fights.
class CameraControl : public Component {
 public:
  static CameraControl* Instance();  // null when there is no rig

  void SetFollowTarget(Node* target);  // null: the camera stays where it is
  Node* GetFollowTarget() const { return followTarget_.get(); }
  void MoveToFollowTarget();
  void MoveToTarget(glm::vec3 targetPos);

  // After `delay` ticks widens the view by some degrees in `lastFrame` ticks, and narrows it again in as many.
  void PullCamera(int delay, int lastFrame, float fieldOfView);
  void ShakePosition(float duration, float strength);
  static void KillTweens();  // a pull and a shake stop where they are

  void onCreate() override { setEnabled(false); }
  void onLateFrame() override;

 private:
  Ref<Node> followTarget_;
};

}  // namespace client
