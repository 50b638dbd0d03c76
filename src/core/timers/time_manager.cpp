#include "core/timers/time_manager.h"

#include <algorithm>
#include <chrono>
#include <climits>

#include "core/global_var.h"
#include "engine/clock.h"
#include "engine/log.h"

namespace client {

void TimeManager::add(const Tick& tick) {
  auto found = std::ranges::find(entries_, tick, &Entry::tick);
  if (found == entries_.end()) {
    entries_.push_back({tick.keeping(), false});
  } else {
    found->ended = false;
  }
}

void TimeManager::remove(const Tick& tick) {
  auto found = std::ranges::find(entries_, tick, &Entry::tick);
  if (found != entries_.end()) found->ended = true;
}

void TimeManager::dispose() {
  entries_.clear();
  due_ = 0;
}

void TimeManager::update() {
  int64_t second = std::chrono::floor<std::chrono::seconds>(the<Clock>().utc()).time_since_epoch().count();
  if (second == second_) return;
  second_ = second;
  int& serverSecond = the<GlobalVar>().cur_tick;
  if (serverSecond < INT_MAX) ++serverSecond;
  due_ = entries_.size();
  for (size_t i = 0; i < due_; ++i) {
    if (entries_[i].ended) continue;
    Tick tick = entries_[i].tick;  // the list may grow while it runs
    guarded("A call of each second", [&] { tick(); });
  }
  std::erase_if(entries_, [](const Entry& entry) { return entry.ended || !entry.tick; });
}

void TimeManager::setServerTime(int second) {
  if (!refreshServerTime) return;
  the<GlobalVar>().server_tick = the<GlobalVar>().cur_tick = second;
  refreshServerTime();
}

}  // namespace client
