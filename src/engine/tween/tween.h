#pragma once
#include <functional>
#include <limits>

#include "engine/objects/callback.h"
#include "engine/tween/ease.h"

namespace engine {

template <class T>
class Class;

// A change that goes on over some game time. It belongs to the Tweens, which also say what can change. It ends when it
// is complete, when somebody kills it, or with its target.
//
//   tweens.move(node, {0, 100, 0}, 0.5f).after(1).loop(2, Tween::Loop::backAndForth).whenComplete(callback);
class Tween : public Object {
 public:
  enum class Loop { restart, backAndForth };

  // `change` is called with the part of the way that is done, from 0 to 1.
  Tween(float seconds, std::function<void(float part)> change)
      : duration_(seconds > 0 ? seconds : 0), change_(std::move(change)) {}

  Tween& changing(Object& subject);  // what the tween changes: it ends with this object, and can be found by it
  Tween& of(Object* target);         // one more such object, like the window to which the tween belongs
  Tween& after(float delay);
  Tween& with(Ease ease);
  Tween& loop(int times, Loop loop = Loop::restart);  // less than 0: for ever
  Tween& stayWhenComplete(bool stay = true);          // the complete tween stays until it is killed
  Tween& whenComplete(Callback<void()> callback);
  Tween& whenKilled(Callback<void()> callback);  // called however the tween ends

  void pause() { paused_ = true; }
  void play() { paused_ = false; }
  void restart();       // from the beginning, with its delay
  void complete();      // at once
  virtual void kill();  // stops it where it is

  bool isPlaying() const { return !ended() && !paused_ && !complete_; }
  bool isComplete() const { return complete_; }
  double length() const;  // with its delay and all loops; infinite when it loops for ever
  bool belongsTo(const Object& object) const { return subject_ == &object || target_ == &object; }
  virtual bool isChanging(const Object& object) const { return isPlaying() && belongsTo(object); }

 protected:
  static constexpr double endless = std::numeric_limits<double>::infinity();

  // The loop, counted from 0, and the seconds since its beginning: below 0 in the delay, and going on after the last
  // loop.
  struct Place {
    double loop, seconds;
  };
  Place placeAt(double time) const;
  bool leadsBack(double loop) const;

  // Shows what lies behind the first moment, up to the second. A sequence on its way back has the later one first.
  virtual void show(double from, double to);

  double duration_;  // a double, as all times here: sums of the scripts' floats are exact in it, and no end is missed
  Loop loop_ = Loop::restart;

 private:
  friend class Sequence;
  friend class Tweens;
  void advance(float seconds);
  void goTo(double time);
  void pass(double from, double to);
  virtual bool isOrphaned() const { return (subject_.given() && !subject_) || (target_.given() && !target_); }
  virtual int levels() const { return 1; }  // of sequences inside each other

  std::function<void(float)> change_;
  Ref<Object> subject_, target_;
  double delay_ = 0;
  double time_ = -endless;  // the last moment that was shown
  Ease ease_ = Ease::outQuad;
  int loops_ = 1;
  const Tween* outer_ = nullptr;  // the sequence that this is part of
  bool paused_ = false, complete_ = false, stays_ = false, isGoing_ = false;
  Callback<void()> whenComplete_, whenKilled_;
};

void describe(Class<Tween> c);

}  // namespace engine
