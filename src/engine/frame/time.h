#pragma once
#include <cstdint>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {

// Time as the game sees it: it stands still at a scale of 0, and a single long frame moves it by a bounded step.
struct Time : OneOfAKind {
  double game = 0;           // seconds since the start, scaled
  float delta = 0;           // what the present frame added to `game`
  float realDelta = 0;       // the same at a scale of 1
  float scale = 1;           // 0 or more
  float fixedStep = 0.033f;  // game seconds between two fixed steps
  int64_t frame = 0;         // frames since the start

  // For values from outside: both throw for a value at which the game can't run.
  void setScale(float factor);
  void setFixedStep(float seconds);

  static constexpr float greatestScale = 100;
  static constexpr double mostSteps = 100;         // in one frame; if more are due, the others are dropped
  static constexpr double longestFrame = 1.0 / 3;  // real seconds; a longer frame moves the game's time by no more
};
void describe(Class<Time> c);

}  // namespace engine
