#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/timers/frame_timer.h"
#include "core/timers/timer_frame.h"

namespace client {

// All timers, by name. Fetch a timer at every use: leaving the game world drops all timers with their jobs.
class FrameTimerManager {
 public:
  static FrameTimer& getInstance(std::string_view name);
  static FrameTimer& frames() { return getInstance("default"); }  // the timer that most jobs run on
  static TimerFrame& getTimer(std::string_view name);
  static TimerFrame& seconds() { return getTimer("default"); }  // the same for jobs that count seconds

  void frameHandle();  // one fixed step
  void clear();
  size_t jobs() const;  // of all timers

 private:
  template <class Timer>
  struct Named {
    std::string name;
    std::shared_ptr<Timer> timer;
  };
  std::vector<Named<FrameTimer>> frameTimers_;
  std::vector<Named<TimerFrame>> secondTimers_;
};

}  // namespace client
