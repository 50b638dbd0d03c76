#pragma once
#include "core/timers/timer_jobs.h"

namespace client {

// Jobs counted in steps that lie a little more than a second of real time apart. The step that first sees a job counts:
// a job with a delay of 1 runs in it. Adding a job again, as the heartbeat does, doesn't restart its delay: `restart`
// does.
class TimerFrame {
 public:
  void add(int delay, int repeat, Tick tick, Tick onOver = {}) {
    jobs_.add(delay, repeat, std::move(tick), std::move(onOver));
  }
  void restart(int delay, int repeat, Tick tick) {
    remove(tick);
    add(delay, repeat, std::move(tick));
  }
  void remove(const Tick& tick) { jobs_.remove(tick); }
  void onTimer();  // runs a step if one is due; a long stall gives one step, not several
  size_t size() const { return jobs_.size(); }
  void dispose() { jobs_.clear(); }

 private:
  TimerJobs jobs_{{.lead = 1, .addRestarts = false}};
  double lastTime_ = 0;
};

}  // namespace client
