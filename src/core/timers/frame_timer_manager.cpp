#include "core/timers/frame_timer_manager.h"

#include <utility>

#include "engine/objects/services.h"

namespace client {
namespace {

template <class Timers>
auto& named(std::string_view name, Timers& timers) {
  for (auto& each : timers) {
    if (each.name == name) return *each.timer;
  }
  using Timer = typename decltype(Timers::value_type::timer)::element_type;
  timers.push_back({std::string(name), std::make_shared<Timer>()});
  return *timers.back().timer;
}

template <auto Step, class Timers>
void stepAll(Timers& timers) {
  for (size_t i = 0; i < timers.size(); ++i) {
    auto timer = timers[i].timer;  // kept while it runs: a job may clear them all
    ((*timer).*Step)();
  }
}

}  // namespace

FrameTimer& FrameTimerManager::getInstance(std::string_view name) {
  return named(name, the<FrameTimerManager>().frameTimers_);
}
TimerFrame& FrameTimerManager::getTimer(std::string_view name) {
  return named(name, the<FrameTimerManager>().secondTimers_);
}

void FrameTimerManager::frameHandle() {
  stepAll<&FrameTimer::enterFrameHandler>(frameTimers_);
  stepAll<&TimerFrame::onTimer>(secondTimers_);
}

void FrameTimerManager::clear() {
  auto frameTimers = std::exchange(frameTimers_, {});
  auto secondTimers = std::exchange(secondTimers_, {});
  for (auto& each : frameTimers) each.timer->dispose();
  for (auto& each : secondTimers) each.timer->dispose();
}

size_t FrameTimerManager::jobs() const {
  size_t count = 0;
  for (auto& each : frameTimers_) count += each.timer->size();
  for (auto& each : secondTimers_) count += each.timer->size();
  return count;
}

}  // namespace client
