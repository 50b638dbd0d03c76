#pragma once
#include "engine/scenes/component.h"

namespace client {

// Slow motion.
class Monoo : public Component {
 public:
  static Monoo& Instance();

  // Sets the time scale after `delayTime`, and back to 1 after `restortTime`, both in seconds of real time from now on.
  // With a `restortTime` of 0 the new scale stays. A later call replaces an earlier one.
  void setTimeScale(float delayTime, float timeScale, float restortTime);

  void SetTimeScale(float timeScale);
  void RestortTimeScale() { SetTimeScale(1); }
  void nowNormalTimeScale() { SetTimeScale(1); }
  void endSlowMotion();  // also cancels slow motion that has not begun yet

 private:
  Routine slowDown(float delayTime, float timeScale, float restortTime);
  Ref<RunningRoutine> running_;
};

}  // namespace client
