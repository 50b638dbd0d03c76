#pragma once

namespace client {

class AnimalPlayer;

// An actor that wants to know what the player whom it follows does.
class IFollower {
 public:
  virtual void onTargetMoved(AnimalPlayer&) {}  // at each of its steps
  virtual void onTargetDead(AnimalPlayer&) {}
  virtual void onTargetGone(AnimalPlayer&) {}

 protected:
  ~IFollower() = default;
};

}  // namespace client
