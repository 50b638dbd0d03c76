#pragma once
#include <atomic>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <semaphore>
#include <vector>

namespace client {

// Brings work from other threads to the main thread. A worker that may outlive the client holds it by a shared pointer.
class Loom : public std::enable_shared_from_this<Loom> {
 public:
  static constexpr int maxThreads = 8;

  Loom();

  // From any thread: runs the action on the main thread in the next frame, or `time` seconds of the game later.
  void QueueOnMainThread(std::function<void()> action, double time = 0);
  // Runs the action on a thread of its own, at most `maxThreads` at once: when all are busy, it waits for one.
  void RunAsync(std::function<void()> action);

  void update();  // the main loop calls it in every frame

 private:
  struct Delayed {
    double time;
    std::function<void()> action;
  };
  std::mutex mutex_;  // guards the lists
  std::vector<std::function<void()>> actions_;
  std::vector<Delayed> delayed_;
  std::atomic<double> now_;  // game time: that of the main loop must not be read from other threads

  std::counting_semaphore<maxThreads> freeThreads_{maxThreads};
  std::vector<std::future<void>> threads_;
};

}  // namespace client
