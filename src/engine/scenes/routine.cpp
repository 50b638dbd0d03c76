/*
 * Steps coroutines once a frame: a routine goes on when it has no condition or its condition
 * holds, and the waits made here are such conditions.
 */
#include "engine/scenes/routine.h"

#include "engine/clock.h"
#include "engine/frame/time.h"
#include "engine/objects/services.h"

namespace engine {

void Routine::step() {
  if (done()) return;
  auto& ready = handle_.promise().ready;
  if (ready && !ready()) return;
  // Cleared before resuming, since the routine's next wait stores its own condition here.
  ready = nullptr;
  handle_.resume();
}

void Routine::rethrow() const {
  if (handle_.promise().failure) std::rethrow_exception(handle_.promise().failure);
}

void RunningRoutine::step() {
  routine_.step();
  if (!routine_.done()) return;
  // Ends before throwing, so a failed routine isn't stepped again.
  end();
  routine_.rethrow();
}

Routine::Wait nextFrame() { return {}; }

Routine::Wait seconds(double gameSeconds) {
  return until([end = the<Time>().game + gameSeconds] { return the<Time>().game >= end; });
}

Routine::Wait realSeconds(double seconds) {
  return until([end = the<Clock>().seconds() + seconds] { return the<Clock>().seconds() >= end; });
}

Routine::Wait until(std::function<bool()> condition) { return {std::move(condition)}; }

}  // namespace engine
