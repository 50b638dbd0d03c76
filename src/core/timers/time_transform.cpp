#include "core/timers/time_transform.h"

#include <fmt/format.h>

#include <chrono>

#include "engine/clock.h"
#include "engine/objects/services.h"

namespace client {

std::string TimeTransform::secondFill(int seconds) { return fmt::format("{:02}", seconds); }

std::string TimeTransform::transSeconds5(int seconds) {
  return fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60);
}

std::string TimeTransform::transSeconds6(int seconds) {
  return fmt::format("{:02}:{}", seconds / 3600, transSeconds5(seconds));
}

std::string TimeTransform::GetUnix() {
  auto now = engine::the<engine::Clock>().utc();
  return fmt::to_string(std::chrono::round<std::chrono::seconds>(now).time_since_epoch().count());
}

}  // namespace client
