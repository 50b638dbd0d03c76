#include "engine/tween/sequence.h"

#include <algorithm>
#include <stdexcept>

#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/tween/tweens.h"

namespace engine {

Sequence& Sequence::insert(float start, Tween& tween) {
  constexpr int deepest = 100;
  int depth = 0;
  for (const Tween* outer = this; outer; outer = outer->outer_, ++depth) {
    if (outer == &tween) throw std::invalid_argument("a sequence can't be a part of itself");
  }
  if (depth + tween.levels() > deepest) throw std::invalid_argument("too many sequences within each other");
  auto owned = the<Tweens>().release(tween);
  if (!owned) return *this;
  owned->outer_ = this;
  lastStart_ = start;
  duration_ = std::max(duration_, start + owned->length());
  parts_.push_back({start, std::move(owned), {}});
  return *this;
}

int Sequence::levels() const {
  int most = 0;
  for (const Part& part : parts_) most = std::max(most, part.tween ? part.tween->levels() : 0);
  return most + 1;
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
