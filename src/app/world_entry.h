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
  void beginWorld();
  void endWorld();
  void beginCoolDowns();
  void endCoolDowns();

  std::unique_ptr<GameWorld> world_;
  std::unique_ptr<CoolDownManager> coolDowns_;  // of this stay
  int exits_ = 0;
  bool isWorldEnding_ = false;
};

}  // namespace client
