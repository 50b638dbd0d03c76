#include "core/timers/timer_jobs.h"

#include <algorithm>
#include <iterator>

#include "engine/log.h"

namespace client {

void TimerJobs::add(int delay, int repeat, Tick tick, Tick onOver) {
  auto found = byTick_.find(tick);
  if (found == byTick_.end()) {
    jobs_.push_back(std::make_unique<Job>());
    jobs_.back()->tick = tick.keeping();
    found = byTick_.insert(jobs_.back().get()).first;
  }
  Job& job = **found;
  job.delay = delay;
  job.repeat = repeat;
  job.onOver = onOver.keeping();
  job.addedAgain = true;
  if (timing_.addRestarts || job.state == Job::removed) job.state = Job::added;
}

void TimerJobs::remove(const Tick& tick) {
  if (auto found = byTick_.find(tick); found != byTick_.end()) (*found)->state = Job::removed;
}

void TimerJobs::clear() {
  byTick_.clear();
  for (auto& job : jobs_) job->state = Job::gone;
}

void TimerJobs::pass() {
  ++now_;
  for (size_t i = jobs_.size(); i-- > 0;) visit(*jobs_[i]);
  forgetGone();
}

void TimerJobs::visit(Job& job) {
  if (job.state == Job::gone) return;
  if (job.state == Job::removed || !job.tick) return leave(job);
  if (job.state == Job::added) {
    job.state = Job::checked;
    job.last = now_ - timing_.lead;
  }
  if (now_ - job.last < job.delay) return;

  job.last = now_;
  job.addedAgain = false;
  bool done = guarded("A timer's job", [&] { job.tick(); });
  if (!done || job.addedAgain || job.state == Job::gone) return;
  if (job.repeat > 0 && --job.repeat == 0) leave(job);
}

void TimerJobs::leave(Job& job) {
  byTick_.erase(&job);
  job.state = Job::gone;
  try {
    job.onOver();
  } catch (const std::exception& failure) {
    ++the<Log>().failures;
    logError("FrameTimer.ItemOver exception : \n{}", failure.what());
  }
}

void TimerJobs::forgetGone() {
  auto stays = [](auto& job) { return job->state != Job::gone; };
  auto firstGone = std::stable_partition(jobs_.begin(), jobs_.end(), stays);
  // Freed last: what a callback holds may add jobs when it ends.
  std::vector<std::unique_ptr<Job>> gone(std::make_move_iterator(firstGone), std::make_move_iterator(jobs_.end()));
  jobs_.erase(firstGone, jobs_.end());
}

}  // namespace client
