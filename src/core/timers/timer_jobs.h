#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <unordered_set>
#include <vector>

#include "engine/objects/callback.h"

namespace client {

// What a timer calls. It is also the name of its job: an equal callback finds the job again.
using Tick = Callback<void()>;

// The jobs of a timer, which may add, remove and clear jobs while they run, themselves included.
class TimerJobs {
 public:
  struct Timing {
    int lead;          // by how many ticks the first run comes earlier than `delay` after the job's first check
    bool addRestarts;  // whether a running job that is added again starts anew, or goes on with its time
  };
  explicit TimerJobs(Timing timing) : timing_(timing) {}

  // Runs `tick` every `delay` ticks, `repeat` times or, for 0 and less, until it is removed. Then comes `onOver`.
  void add(int delay, int repeat, Tick tick, Tick onOver);
  void remove(const Tick& tick);  // the job leaves at the next pass
  void clear();                   // calls no `onOver`
  void pass();                    // one tick: the job added last goes first, those added meanwhile wait

  size_t size() const { return byTick_.size(); }

 private:
  struct Job {
    Tick tick, onOver;
    int delay = 0;
    int repeat = 0;
    int64_t last = 0;  // the tick from which `delay` counts, once checked
    enum State { added, checked, removed, gone } state = added;
    bool addedAgain = false;  // since its last run began
  };
  struct ByTick {
    using is_transparent = void;
    static const Tick& key(const Job* job) { return job->tick; }
    static const Tick& key(const Tick& tick) { return tick; }
    size_t operator()(const auto& job) const { return key(job).hash(); }
    bool operator()(const auto& a, const auto& b) const { return key(a) == key(b); }
  };
  void visit(Job& job);
  void leave(Job& job);
  void forgetGone();

  const Timing timing_;
  int64_t now_ = 0;
  std::vector<std::unique_ptr<Job>> jobs_;  // in order of addition; those that are gone stay until the pass is over
  std::unordered_set<Job*, ByTick, ByTick> byTick_;
};

}  // namespace client
