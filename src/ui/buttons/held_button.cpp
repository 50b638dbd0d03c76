#include "ui/buttons/held_button.h"

#include "core/timers/frame_timer_manager.h"

namespace client {

void HeldButton::press(bool down) {
  stop();
  if (down) FrameTimerManager::frames().add(1, 0, Tick::to<&HeldButton::wait>(this));
}

void HeldButton::stop() {
  waited_ = 0;
  FrameTimerManager::frames().remove(Tick::to<&HeldButton::wait>(this));
  FrameTimerManager::frames().remove(Tick::to<&HeldButton::again>(this));
}

void HeldButton::wait() {
  if (++waited_ < 15) return;
  stop();
  FrameTimerManager::frames().add(10, 0, Tick::to<&HeldButton::again>(this));
}

}  // namespace client
