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
  Sequence& append(Tween& tween) { return insertAt(duration_, tween); }
  // Starts together with the tween that was added last.
  Sequence& join(Tween& tween) { return insertAt(lastStart_, tween); }
  Sequence& insert(float start, Tween& tween) { return insertAt(start, tween); }
  Sequence& appendPause(float seconds) { return duration_ += seconds, *this; }
  Sequence& appendCall(Callback<void()> callback);  // once in each loop, each way

  void kill() override;
  bool isChanging(const Object& object) const override;  // also by one of its parts

 private:
  void show(double from, double to) override;
  void passParts(double from, double to);
  void passPart(size_t number, double from, double to);
  Sequence& insertAt(double start, Tween& tween);
  bool isOrphaned() const override;
  int levels() const override;

  struct Part {
    double start;
    std::unique_ptr<Tween> tween;  // null for a call
    Callback<void()> callback;
  };
  std::vector<Part> parts_;
  double lastStart_ = 0;
};

void describe(Class<Sequence> c);

}  // namespace engine
