#pragma once
#include <cstdint>
#include <vector>

#include "core/timers/timer_jobs.h"

namespace client {

// Keeps the server's clock going between heartbeats, and calls once a second.
class TimeManager {
 public:
  void add(const Tick& tick);  // does nothing for a tick that is in the list already
  void remove(const Tick& tick);
  void dispose();

  // Looks whether another second of the wall clock has begun. A stall advances the server's clock by one second only:
  // the next heartbeat corrects it.
  void update();

  // A heartbeat told the server's time. Only an initialised game world follows it.
  void setServerTime(int second);
  Callback<void()> refreshServerTime;  // set by the game world while it is initialised

 private:
  struct Entry {
    Tick tick;
    bool ended;
  };
  std::vector<Entry> entries_;  // those that ended stay until the next second is over
  size_t due_ = 0;              // how many entries this second calls: those added meanwhile wait for the next
  int64_t second_ = 0;
};

}  // namespace client
