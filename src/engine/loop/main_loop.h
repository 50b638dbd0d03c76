#pragma once
#include "engine/objects/services.h"

namespace engine {

// Drives everything: one call of `frame` is one frame, in the order that client code relies on.
class MainLoop {
 public:
  void frame();
  // Runs frames in real time until the application quits, or until `stop`, asked between two frames, says so.
  void run(bool (*stop)());

  int framesPerSecond = 30;

 private:
  void moveTime();

  double lastFrame_ = 0;    // real time
  double earnedSteps_ = 0;  // fixed steps that are due, with fractions; no seconds, as the length of a step may change
};

}  // namespace engine
