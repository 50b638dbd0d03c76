#pragma once
#include <memory>

#include "core/timers/cool_down_manager.h"
#include "world/game_world.h"

namespace client {

// The way into the game world and out of it again. The scripts take it any number of times, also from inside a packet
// handler, a timer job or a click: what has begun in one stay ends with it.
class WorldEntry {
 public:
  void EnterScene();
  void ExitScene();

 private:
  // Scripts hear of many steps, and may answer with either call. The way in can be given up at any step. The way out
  // is always gone to its end, and the last call made meanwhile says whether the way in follows.
  enum class State { settled, entering, leaving, leavingToReturn };
  bool isLeaving() const { return state_ == State::leaving || state_ == State::leavingToReturn; }

  void takeStepsIn();
  void takeStepsOut();
  void beginWorld();
  void endWorld();
  void beginCoolDowns();
  void endCoolDowns();

  State state_ = State::settled;
  std::unique_ptr<GameWorld> world_;
  std::unique_ptr<CoolDownManager> coolDowns_;  // of this stay
};

}  // namespace client
