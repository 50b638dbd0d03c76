#include "engine/tween/tween.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/classes/class.h"
#include "engine/log.h"

namespace engine {

Tween& Tween::changing(Object& subject) { return subject_ = &subject, *this; }
Tween& Tween::of(Object* target) { return target_ = target, *this; }
Tween& Tween::after(float delay) { return delay_ = std::max(delay, 0.0f), *this; }
Tween& Tween::with(Ease ease) { return ease_ = ease, *this; }
Tween& Tween::loop(int times, Loop loop) { return loops_ = times, loop_ = loop, *this; }
Tween& Tween::stayWhenComplete(bool stay) { return stays_ = stay, *this; }
Tween& Tween::whenComplete(Callback<void()> callback) { return whenComplete_ = std::move(callback), *this; }
Tween& Tween::whenKilled(Callback<void()> callback) { return whenKilled_ = std::move(callback), *this; }

float Tween::length() const {
  return loops_ < 0 ? std::numeric_limits<float>::infinity() : delay_ + duration_ * float(loops_);
}

void Tween::restart() {
  time_ = 0;
  complete_ = paused_ = false;
}

void Tween::complete() {
  if (ended() || complete_) return;
  if (loops_ < 0) loops_ = 1;
  advance(length() - time_);
}

void Tween::kill() {
  if (ended()) return;
  end();
  auto callback = whenKilled_;
  guarded("The end of a tween", [&] { callback(); });
}

void Tween::advance(float seconds) {
  time_ += seconds;
  goTo(time_);
  if (ended() || time_ < length()) return;
  complete_ = true;
  auto callback = whenComplete_;
  guarded("The completion of a tween", [&] { callback(); });
  if (complete_ && !stays_) kill();  // unless the callback started it anew
}

void Tween::goTo(float time) {
  float played = time - delay_;
  if (played < 0 || ended() || isOrphaned()) return;
  float loops = duration_ > 0 ? played / duration_ : std::numeric_limits<float>::infinity();
  if (loops_ >= 0) loops = std::min(loops, float(loops_));
  // The end of a loop is its last moment, not the first of the next one.
  float done = loops_ >= 0 && loops == float(loops_) ? std::max(std::ceil(loops) - 1, 0.0f) : std::floor(loops);
  float part = std::isinf(loops) ? 1 : loops - done;
  if (loop_ == Loop::backAndForth && std::fmod(done, 2.0f) == 1) part = 1 - part;
  guarded("A tween", [&] { show(part); });
}

void describe(Class<Tween> c) {
  c.method<&Tween::of>("of")
      .method<&Tween::after>("after")
      .method<&Tween::with>("with")
      .method<&Tween::loop, [](Tween& tween, int times) -> Tween& { return tween.loop(times); }>("loop")
      .method<&Tween::stayWhenComplete, [](Tween& tween) -> Tween& { return tween.stayWhenComplete(); }>(
          "stayWhenComplete")
      .method<&Tween::whenComplete>("whenComplete")
      .method<&Tween::whenKilled>("whenKilled")
      .method<&Tween::pause>("pause")
      .method<&Tween::play>("play")
      .method<&Tween::restart>("restart")
      .method<&Tween::complete>("complete")
      .method<&Tween::kill>("kill")
      .property<&Tween::isPlaying>("isPlaying")
      .property<&Tween::isComplete>("isComplete")
      .enumeration<Tween::Loop>("Loop")
      .enumeration<Ease>("Ease");
}

}  // namespace engine
