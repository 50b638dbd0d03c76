#include "engine/tween/sequence.h"

#include <algorithm>
#include <stdexcept>

#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/tween/tweens.h"

namespace engine {

Sequence& Sequence::insert(float start, Tween& tween) {
  if (tween.contains(*this)) throw std::invalid_argument("a sequence can't be a part of itself");
  auto owned = the<Tweens>().release(tween);
  if (!owned) return *this;
  lastStart_ = start;
  duration_ = std::max(duration_, start + owned->length());
  parts_.push_back({start, std::move(owned), {}});
  return *this;
}

bool Sequence::contains(const Tween& other) const {
  auto holdsIt = [&](const Part& part) { return part.tween && part.tween->contains(other); };
  return &other == this || std::any_of(parts_.begin(), parts_.end(), holdsIt);
}

Sequence& Sequence::appendCall(Callback<void()> callback) {
  parts_.push_back({duration_, nullptr, std::move(callback)});
  return *this;
}

void Sequence::show(float part) {
  float now = part * duration_, before = std::exchange(shown_, now);
  if (now < before) before = -1;  // the next loop
  for (size_t i = 0; i < parts_.size() && !ended(); ++i) {
    Part& it = parts_[i];
    if (it.start > now) continue;
    if (it.tween) {
      if (before <= it.start + it.tween->length()) it.tween->goTo(now - it.start);
    } else if (it.start > before) {
      auto callback = it.callback;
      guarded("A call of a sequence", [&] { callback(); });
    }
  }
}

void describe(Class<Sequence> c) {
  c.base<Tween>()
      .method<&Sequence::append>("append")
      .method<&Sequence::join>("join")
      .method<&Sequence::insert>("insert")
      .method<&Sequence::appendPause>("appendPause")
      .method<&Sequence::appendCall>("appendCall");
}

}  // namespace engine
