#pragma once
#include <atomic>
#include <chrono>
#include <memory>

namespace client {

// Paces a download: measures what the connection gives, and then stays a little below it. It counts reads of up to
// `readSize` bytes in windows of a second.
class SpeedRule {
 public:
  using Milliseconds = std::chrono::milliseconds;
  static constexpr size_t readSize = 1024;

  // `maxSpeed` is the most reads that any download has had in one window, shared by all that run side by side.
  explicit SpeedRule(std::shared_ptr<std::atomic<int>> maxSpeed) : maxSpeed_(std::move(maxSpeed)) {}

  void beginAttempt(Milliseconds now);
  Milliseconds read(Milliseconds now);  // how long to sleep after this read

 private:
  static constexpr int measuring = 0, unlimited = -1;

  std::shared_ptr<std::atomic<int>> maxSpeed_;
  int limit_ = measuring;        // reads in a window; decided once
  Milliseconds windowStart_{0};  // 0: before the first attempt
  int reads_ = 0;
};

}  // namespace client
