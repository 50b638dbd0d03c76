#include "core/timers/timer_frame.h"

#include "engine/clock.h"
#include "engine/objects/services.h"

namespace client {

void TimerFrame::onTimer() {
  double now = the<Clock>().seconds();
  if (now - lastTime_ <= 1) return;
  lastTime_ = now;
  jobs_.pass();
}

}  // namespace client
