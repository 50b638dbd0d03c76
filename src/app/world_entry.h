#pragma once
#include "engine/objects/callback.h"

namespace client {
using namespace engine;

// The way into the game world and out of it again. The scripts take it any number of times, also from inside a packet
// handler, a timer job or a click: what has begun in one stay ends with it.
class WorldEntry {
 public:
  void EnterScene();
  void ExitScene();

  // What other rooms do then, in the order of the calls. Each fills in its own.
  struct Entering {
    Callback<void()> initWorld, initStyle, initMainWin;
  } entering;
  struct Leaving {
    Callback<void()> destroyWorld, closeWindows, forgetWindows, clearThings, clearDungeon, resetPopups, closeFunctions,
        destroyScene;
  } leaving;
  Callback<void()> removeAllSound;  // both ways
};

}  // namespace client
