#pragma once
#include "engine/clock.h"
#include "engine/loop/main_loop.h"
#include "engine/objects/services.h"

// Lets time pass frame by frame, without waiting.
inline void passFrames(int count = 1, double secondsEach = 0.034) {
  auto& clock = engine::the<engine::Clock>();
  for (int i = 0; i < count; ++i) {
    clock.advance(secondsEach);
    engine::the<engine::MainLoop>().frame();
  }
}

// A clean set of services whose clock moves only by hand.
struct Stepped {
  Stepped() {
    engine::the<engine::Clock>().hold();
    engine::the<engine::MainLoop>().frame();
  }
  engine::Services services;
};
