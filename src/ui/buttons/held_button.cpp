#include "ui/buttons/held_button.h"

#include "core/timers/frame_timer_manager.h"

namespace client {
namespace {
FrameTimer& timer() { return FrameTimerManager::getInstance("default"); }
}  // namespace

void HeldButton::press(bool down) {
  stop();
  if (down) timer().add(1, 0, Tick::to<&HeldButton::wait>(this));
}

void HeldButton::stop() {
  waited_ = 0;
  timer().remove(Tick::to<&HeldButton::wait>(this));
  timer().remove(Tick::to<&HeldButton::again>(this));
}

void HeldButton::wait() {
  if (++waited_ < 15) return;
  stop();
  timer().add(10, 0, Tick::to<&HeldButton::again>(this));
}

}  // namespace client
