/*
 * Changes the game's time scale for a while, with one routine at a time that waits in real
 * seconds.
 */
#include "core/application/monoo.h"

#include <algorithm>

#include "engine/frame/time.h"
#include "engine/scenes/lasting.h"

namespace client {

Monoo& Monoo::Instance() { return the<Lasting<Monoo>>().get("monoo"); }

void Monoo::setTimeScale(float delayTime, float timeScale, float restortTime) {
  if (running_) running_->end();
  running_ = run(slowDown(delayTime, timeScale, restortTime));
}

void Monoo::endSlowMotion() {
  if (running_) running_->end();
  RestortTimeScale();
}

Routine Monoo::slowDown(float delayTime, float timeScale, float restortTime) {
  co_await realSeconds(delayTime);
  SetTimeScale(timeScale);
  if (restortTime <= 0) co_return;
  // Both times count from the call: with 0.5 and 2, the scale changes after 0.5 s and returns
  // after 1.5 s more.
  co_await realSeconds(restortTime - delayTime);
  RestortTimeScale();
}

void Monoo::SetTimeScale(float timeScale) {
  constexpr float realStep = 0.033f;  // seconds: timers go on at their usual pace while the game is slow
  auto& time = the<Time>();
  timeScale = std::clamp(timeScale, 0.0f, Time::greatestScale);
  // A scale of 0.5 gives a step of 0.0165 s; a scale of 0 keeps the last step, as it would
  // otherwise become 0.
  if (timeScale > 0) time.setFixedStep(timeScale * realStep);
  time.setScale(timeScale);
}

}  // namespace client
