#pragma once
#include "engine/scenes/component.h"

namespace client {

// Slow motion.
class Monoo : public Component {
 public:
  static Monoo& Instance();

  // Seconds of real time from now on. With a `restortTime` of 0 the new scale stays. A later call takes the place of an
  // earlier one.
  void setTimeScale(float delayTime, float timeScale, float restortTime);

  void SetTimeScale(float timeScale);
  void RestortTimeScale() { SetTimeScale(1); }
  void nowNormalTimeScale() { SetTimeScale(1); }
  void endSlowMotion();  // also one that has not begun yet

 private:
  Routine slowDown(float delayTime, float timeScale, float restortTime);
  Ref<RunningRoutine> running_;
};

}  // namespace client
