#include "resources/downloads/speed_rule.h"

#include <algorithm>

namespace client {
namespace {

constexpr SpeedRule::Milliseconds window{1000};
constexpr int left = 200;     // reads a second that a limited download leaves to others
constexpr int slowest = 500;  // below it a limit is not worth while

bool raise(std::atomic<int>& highest, int value) {
  int known = highest;
  while (value > known) {
    if (highest.compare_exchange_weak(known, value)) return true;
  }
  return false;
}

}  // namespace

void SpeedRule::beginAttempt(Milliseconds now) {
  reads_ = 0;
  if (windowStart_ == Milliseconds(0)) windowStart_ = now;
}

SpeedRule::Milliseconds SpeedRule::read(Milliseconds now) {
  if (limit_ == unlimited) return Milliseconds(0);
  ++reads_;
  Milliseconds passed = now - windowStart_, sleep{0};
  if (limit_ == measuring) {
    if (passed < window) return sleep;
    if (!raise(*maxSpeed_, reads_)) limit_ = reads_ >= slowest ? reads_ - left : unlimited;
  } else {
    if (reads_ <= limit_) return sleep;
    sleep = std::max(sleep, window - passed);
  }
  windowStart_ = now + sleep;
  reads_ = 0;
  return sleep;
}

}  // namespace client
