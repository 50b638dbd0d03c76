#pragma once
#include <chrono>
#include <cstdint>

namespace engine {

// The only place that reads the system's clock. A test holds it and moves it by hand.
class Clock {
 public:
  using Utc = std::chrono::sys_time<std::chrono::microseconds>;

  Clock();

  double seconds() const;  // real time since the client's start; never goes back
  Utc utc() const;
  // 100-nanosecond units since the start of year 1, the form in which scripts and servers know a time.
  int64_t utcTicks() const;
  int64_t localTicks() const;

  void hold(Utc now = Utc(std::chrono::days(20000)));  // from here on time stands still
  void advance(double seconds);                        // both clocks, while held
  void setUtc(Utc now) { heldUtc_ = now; }             // the wall clock alone jumps, while held

 private:
  std::chrono::steady_clock::time_point start_;
  bool held_ = false;
  std::chrono::nanoseconds heldSeconds_{0};
  Utc heldUtc_;
};

}  // namespace engine
