#pragma once
#include "core/timers/timer_jobs.h"

namespace client {

// Jobs that run every so many fixed steps, about 30 of which make a second. A job's first run comes `delay` steps after
// the first step that sees it.
class FrameTimer {
 public:
  void add(int delay, int repeat, Tick tick, Tick onOver = {}) {
    jobs_.add(delay, repeat, std::move(tick), std::move(onOver));
  }
  void remove(const Tick& tick) { jobs_.remove(tick); }
  void enterFrameHandler() { jobs_.pass(); }
  size_t size() const { return jobs_.size(); }
  void dispose() { jobs_.clear(); }

 private:
  TimerJobs jobs_{{.lead = 0, .addRestarts = true}};
};

}  // namespace client
