#pragma once
#include <memory>
#include <vector>

#include "engine/tween/tween.h"

namespace engine {

// Tweens and calls on one line of time, itself a tween.
class Sequence : public Tween {
 public:
  Sequence() : Tween(0, nullptr) { with(Ease::linear); }

  // These take the tween over, and throw for one that this sequence is part of, or if too many were in each other.
  Sequence& append(Tween& tween) { return insert(duration_, tween); }
  // Starts together with the tween that was added last.
  Sequence& join(Tween& tween) { return insert(lastStart_, tween); }
  Sequence& insert(float start, Tween& tween);
  Sequence& appendPause(float seconds) { return duration_ += seconds, *this; }
  Sequence& appendCall(Callback<void()> callback);

 protected:
  void show(float part) override;

 private:
  int levels() const override;

  struct Part {
    float start;
    std::unique_ptr<Tween> tween;  // null for a call
    Callback<void()> callback;
  };
  std::vector<Part> parts_;
  float lastStart_ = 0, shown_ = -1;
};

void describe(Class<Sequence> c);

}  // namespace engine
