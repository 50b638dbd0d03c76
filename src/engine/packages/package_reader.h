#pragma once
#include <condition_variable>
#include <memory>
#include <mutex>
#include <queue>
#include <thread>

#include "engine/packages/package_job.h"

namespace engine {

// Reads packages on a thread of its own, one after the other.
class PackageReader {
 public:
  PackageReader() : thread_([this] { run(); }) {}
  ~PackageReader();
  void add(std::shared_ptr<PackageJob> job);

 private:
  void run();

  std::mutex mutex_;  // guards the next two
  std::queue<std::shared_ptr<PackageJob>> jobs_;
  bool ending_ = false;
  std::condition_variable changed_;
  std::thread thread_;
};

}  // namespace engine
