#include "resources/downloads/loom.h"

#include <algorithm>
#include <chrono>

#include "engine/frame/arrivals.h"
#include "engine/frame/time.h"
#include "engine/log.h"

namespace client {

Loom::Loom() : now_(the<Time>().game) {
  the<Arrivals>().add([this] { update(); });
}

void Loom::QueueOnMainThread(std::function<void()> action, double time) {
  std::lock_guard lock(mutex_);
  if (time == 0) {
    actions_.push_back(std::move(action));
  } else {
    delayed_.push_back({now_ + time, std::move(action)});
  }
}

void Loom::update() {
  now_ = the<Time>().game;
  std::vector<std::function<void()>> due;
  {
    std::lock_guard lock(mutex_);
    due.swap(actions_);
    auto waiting = std::stable_partition(delayed_.begin(), delayed_.end(),
                                         [this](const Delayed& delayed) { return delayed.time <= now_; });
    std::for_each(delayed_.begin(), waiting, [&](Delayed& delayed) { due.push_back(std::move(delayed.action)); });
    delayed_.erase(delayed_.begin(), waiting);
  }
  for (const auto& action : due) guarded("An action for the main thread", action);
}

void Loom::RunAsync(std::function<void()> action) {
  freeThreads_.acquire();
  std::lock_guard lock(mutex_);
  std::erase_if(threads_,
                [](auto& thread) { return thread.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
  threads_.push_back(std::async(std::launch::async, [this, action = std::move(action)] {
    try {
      action();
    } catch (...) {  // nobody waits for its result
    }
    freeThreads_.release();
  }));
}

}  // namespace client
