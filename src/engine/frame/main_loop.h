#pragma once
#include <vector>

#include "engine/objects/callback.h"

namespace engine {

// Drives everything: one call of `frame` is one frame, in the order that client code relies on.
class MainLoop {
 public:
  void frame();
  // Frames in real time until the application quits.
  void run();

  int framesPerSecond = 30;

  // Called at the start of each frame: for those who wait for results of worker threads.
  std::vector<Callback<void()>> arrivals;

 private:
  void moveTime();

  double lastFrame_ = 0;  // real time
  double unstepped_ = 0;  // game time that has earned no fixed step yet
};

}  // namespace engine
