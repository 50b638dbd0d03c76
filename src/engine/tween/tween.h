#pragma once
#include <functional>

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
  Tween(float seconds, std::function<void(float part)> change) : duration_(seconds), change_(std::move(change)) {}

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
  void restart();   // from the beginning, with its delay
  void complete();  // at once
  void kill();      // stops it where it is

  bool isPlaying() const { return !ended() && !paused_ && !complete_; }
  bool isComplete() const { return complete_; }
  float length() const;  // with its delay and all loops; endless when it loops for ever
  bool belongsTo(const Object& object) const { return subject_ == &object || target_ == &object; }

 protected:
  // Shows the state after a part of one loop's time.
  virtual void show(float part) { change_(eased(ease_, part)); }
  float duration_;

 private:
  friend class Sequence;
  friend class Tweens;
  void advance(float seconds);
  void goTo(float time);
  bool isOrphaned() const { return (subject_.given() && !subject_) || (target_.given() && !target_); }
  virtual int levels() const { return 1; }  // of sequences inside each other

  std::function<void(float)> change_;
  Ref<Object> subject_, target_;
  float delay_ = 0, time_ = 0;
  Ease ease_ = Ease::outQuad;
  int loops_ = 1;
  Loop loop_ = Loop::restart;
  const Tween* outer_ = nullptr;  // the sequence that this is part of
  bool paused_ = false, complete_ = false, stays_ = false;
  Callback<void()> whenComplete_, whenKilled_;
};

void describe(Class<Tween> c);

}  // namespace engine
