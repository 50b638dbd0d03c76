#pragma once
#include <glm/vec3.hpp>

#include "engine/scenes/component.h"

namespace engine {
class Tween;
}

namespace client {

// On the root of the camera rig: keeps the rig on the followed actor, and plays the shakes and pulls of fights.
class CameraControl : public Component {
 public:
  static CameraControl* Instance();  // null when there is no rig

  void SetFollowTarget(Node* target);  // null: the camera stays where it is
  static void followOwnPlayer();       // as always, but for the scenes that scripts direct
  Node* GetFollowTarget() const { return followTarget_.get(); }
  void MoveToFollowTarget();
  void MoveToTarget(glm::vec3 targetPos);

  // After `delay` ticks widens the view by some degrees in `lastFrame` ticks, and narrows it again in as many. Another
  // pull takes over from where this one is. A shake stops it there, and the view narrows afterwards.
  void PullCamera(int delay, int lastFrame, float fieldOfView);
  float pulledBy() const { return pulledBy_; }  // the degrees that are part of the camera's field of view at present
  void ShakePosition(float duration, float strength);
  void endPullAndShake();

  void onCreate() override { setEnabled(false); }
  void onLateFrame() override;

 private:
  Tween& tweenPull(float from, float to, float seconds);
  void begin(Tween& pull);
  void pullBy(float degrees);

  Ref<Node> followTarget_;
  Ref<Tween> pull_;
  float pulledBy_ = 0;
  float unpulled_ = 0;  // the field of view during a pull, without it
};

}  // namespace client
