/*
 * Compares the client's frame timer with two simple replacements, a plain list and a priority
 * queue, which run the same jobs. One measurement has a fixed set of repeating jobs, the other
 * adds jobs in every tick that run once and vanish. All of the jobs do no more than count a step,
 * so the time is that of the scheduling.
 */
#include <functional>
#include <queue>
#include <vector>

#include "bench/bench.h"
#include "core/timers/frame_timer.h"

namespace {
using namespace client;

struct Walker : Object {
  void walk() { ++steps; }
  int steps = 0;
};
constexpr int delays[] = {1, 3, 6, 10, 20, 30, 90, 300};
// Goes round the eight delays: job 0 waits 1 tick, job 7 waits 300, and job 8 waits 1 again.
int delayOf(size_t i) { return delays[i % std::size(delays)]; }

// What one would write without a timer: every job looks at its own delay.
struct PlainList {
  struct Job {
    std::function<void()> work;
    int delay, last;
  };
  std::vector<Job> jobs;
  int now = 0;
  void tick() {
    ++now;
    for (Job& job : jobs) {
      // With a delay of 3 and last at 0, a job runs in ticks 3, 6 and 9. Jobs that aren't due
      // still cost a look in every tick.
      if (now - job.last < job.delay) continue;
      job.last = now;
      job.work();
    }
  }
};

struct Queue {
  struct Job {
    int due, delay;
    std::function<void()> work;
    // Turned round on purpose: priority_queue puts the largest on top, and here that has to be the
    // job due soonest.
    bool operator<(const Job& other) const { return due > other.due; }
  };
  std::priority_queue<Job> jobs;
  int now = 0;
  void tick() {
    ++now;
    while (!jobs.empty() && jobs.top().due <= now) {
      // The job is copied and taken off before it works, since top() can't be moved from and the
      // work might push jobs itself.
      Job job = jobs.top();
      jobs.pop();
      job.work();
      // A delay of 0 marks a job that runs once. It must not go back: due again in the same tick,
      // it would keep the loop from ending.
      if (job.delay == 0) continue;
      job.due = now + job.delay;
      jobs.push(std::move(job));
    }
  }
};

void standingJobs() {
  constexpr int ticks = 300;
  // The jobs keep pointers into this vector, so it has its full size from the start and is
  // declared before the schedulers, which end first.
  std::vector<Walker> walkers(2000);
  FrameTimer timer;
  PlainList list;
  Queue queue;
  for (size_t i = 0; i < walkers.size(); ++i) {
    Walker* walker = &walkers[i];
    timer.add(delayOf(i), 0, Tick::to<&Walker::walk>(walker));
    list.jobs.push_back({[walker] { walker->walk(); }, delayOf(i), 0});
    queue.jobs.push({delayOf(i), delayOf(i), [walker] { walker->walk(); }});
  }
  // 300 ticks let even the slowest job run once. Eight neighbouring jobs make 509 runs in the
  // first 300 ticks, so about 424 of the 2,000 are due in an average tick.
  auto run = [](auto tick) {
    return nanoseconds(ticks, [&] {
      for (int i = 0; i < ticks; ++i) tick();
    });
  };
  double ours = run([&] { timer.enterFrameHandler(); });
  compare("a tick of 2,000 jobs", ours, "list of functions", run([&] { list.tick(); }));
  compare("", ours, "priority queue", run([&] { queue.tick(); }));
}

void oneShots() {
  constexpr int ticks = 300;
  std::vector<Walker> walkers(500);
  FrameTimer timer;
  Queue queue;
  double ours = nanoseconds(ticks, [&] {
    for (int i = 0; i < ticks; ++i) {
      for (Walker& walker : walkers) timer.add(0, 1, Tick::to<&Walker::walk>(&walker));
      timer.enterFrameHandler();
    }
  });
  double theirs = nanoseconds(ticks, [&] {
    for (int i = 0; i < ticks; ++i) {
      // The tick raises now before it looks, so now + 1 is due in the very next call. The queue is
      // empty again after each tick.
      for (Walker& walker : walkers) queue.jobs.push({queue.now + 1, 0, [&walker] { walker.walk(); }});
      queue.tick();
    }
  });
  compare("500 one-shot jobs added and run", ours, "priority queue", theirs);
}

const Bench timers{"timers", [] {
                     standingJobs();
                     oneShots();
                   }};
}  // namespace
