#pragma once
#include <memory>
#include <vector>

#include "core/hub/proxy.h"
#include "core/timers/cool_down_manager.h"
#include "engine/objects/callback.h"

namespace client {

// The way into the game world and out of it again. The scripts take it any number of times, also from inside a packet
// handler, a timer job or a click: what has begun in one stay ends with it.
class WorldEntry {
 public:
  void EnterScene();
  void ExitScene();

  // What other rooms do then, in the order of the calls. Each fills in its own.
  struct Entering {
    // Of the map, the things, the player, the faction, the dungeons, the hegemony, marriages and sworn friends. A proxy
    // registers its message handlers when it is made: leaving the world removes them.
    std::vector<Callback<std::unique_ptr<Proxy>()>> makeProxies;
    Callback<void()> initWorld, initStyle, initMainWin;
  } entering;
  struct Leaving {
    Callback<void()> destroyWorld, closeWindows, forgetWindows, clearThings, clearDungeon, resetPopups, closeFunctions,
        destroyScene;
  } leaving;
  Callback<void()> removeAllSound;  // both ways

 private:
  void beginCoolDowns();
  void endCoolDowns();

  std::unique_ptr<CoolDownManager> coolDowns_;  // of this stay
};

}  // namespace client
