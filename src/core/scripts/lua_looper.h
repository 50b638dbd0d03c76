#pragma once
#include <vector>

#include "engine/scenes/component.h"

namespace client {

// Calls functions of the scripts in each frame or fixed step, or after some time. It ends with the scripts.
//
//   LuaLooper.Instance:eachFrame(update)        likewise eachLateFrame and eachStep
//   LuaLooper.Instance:callLater(blink, 5, 1)   after five seconds, then every second
//   LuaLooper.Instance:remove(blink)            ends all of these; cancelCall(blink) only the last
class LuaLooper : public Component {
 public:
  static LuaLooper* Instance();

  using Job = Callback<void()>;
  void eachFrame(Job job) { frames_.push_back(std::move(job)); }
  void eachLateFrame(Job job) { lateFrames_.push_back(std::move(job)); }
  void eachStep(Job job) { steps_.push_back(std::move(job)); }
  void remove(const Job& job);

  void onFixedStep() override { runAll(steps_); }
  void onFrame() override { runAll(frames_); }
  void onLateFrame() override { runAll(lateFrames_); }

 private:
  static void runAll(std::vector<Job>& jobs);

  std::vector<Job> frames_, lateFrames_, steps_;
};
void describe(Class<LuaLooper> c);

}  // namespace client
