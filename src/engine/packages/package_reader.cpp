/*
 * One worker thread sleeps until a job or the end is signalled, and runs jobs in the order they
 * came.
 */
#include "engine/packages/package_reader.h"

#include <utility>

namespace engine {

PackageReader::~PackageReader() {
  {
    std::lock_guard lock(mutex_);
    ending_ = true;
  }
  changed_.notify_one();
  thread_.join();
}

void PackageReader::add(std::shared_ptr<PackageJob> job) {
  {
    std::lock_guard lock(mutex_);
    jobs_.push(std::move(job));
  }
  changed_.notify_one();
}

void PackageReader::run() {
  std::unique_lock lock(mutex_);
  while (true) {
    changed_.wait(lock, [&] { return ending_ || !jobs_.empty(); });
    // Jobs still queued then stay unread.
    if (ending_) return;
    auto job = std::move(jobs_.front());
    jobs_.pop();
    // Unlocked while reading, so that add() need not wait.
    lock.unlock();
    job->run();
    job = nullptr;
    lock.lock();
  }
}

}  // namespace engine
