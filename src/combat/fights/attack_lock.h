#pragma once
#include "engine/clock.h"
#include "engine/objects/services.h"

namespace client {

// After an attack request the own player takes no skill, tap or joystick until the server has answered, for half a
// second of real time at most: the<AttackLock>().
class AttackLock {
 public:
  void take() {
    attackTime = the<Clock>().seconds();
    STOP_INTERVAL = 0.5;
  }
  void release() { STOP_INTERVAL = 0; }
  bool holds() const { return the<Clock>().seconds() - attackTime < STOP_INTERVAL; }

 private:
  double attackTime = 0;
  double STOP_INTERVAL = 0;
};

}  // namespace client
