#pragma once
#include "engine/objects/callback.h"

namespace client {

// Clicks again and again while a finger stays on a button: the first time after 27 steps, then every 10.
class HeldButton : public Object {
 public:
  Callback<void()> click;

  void press(bool down);
  void stop();

 private:
  void wait();
  void again() { click(); }
  int waited_ = 0;
};

}  // namespace client
