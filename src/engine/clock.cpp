#include "engine/clock.h"

#include <ctime>

namespace engine {
namespace {
constexpr int64_t ticksPerSecond = 10'000'000;
constexpr int64_t ticksAt1970 = 621'355'968'000'000'000;
}  // namespace

Clock::Clock() : start_(std::chrono::steady_clock::now()) {}

double Clock::seconds() const {
  auto since = held_ ? heldSeconds_ : std::chrono::steady_clock::now() - start_;
  return std::chrono::duration<double>(since).count();
}

Clock::Utc Clock::utc() const {
  return held_ ? heldUtc_ : std::chrono::floor<std::chrono::microseconds>(std::chrono::system_clock::now());
}

int64_t Clock::utcTicks() const { return ticksAt1970 + utc().time_since_epoch().count() * 10; }

int64_t Clock::localTicks() const {
  std::time_t now = std::chrono::floor<std::chrono::seconds>(utc()).time_since_epoch().count();
  std::tm local{};
  localtime_r(&now, &local);
  return utcTicks() + local.tm_gmtoff * ticksPerSecond;
}

void Clock::hold(Utc now) {
  heldSeconds_ = std::chrono::steady_clock::now() - start_;
  heldUtc_ = now;
  held_ = true;
}

void Clock::advance(double seconds) {
  auto step = std::chrono::duration<double>(seconds);
  heldSeconds_ += std::chrono::round<std::chrono::nanoseconds>(step);
  heldUtc_ += std::chrono::round<std::chrono::microseconds>(step);
}

}  // namespace engine
