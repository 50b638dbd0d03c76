#pragma once
#include <vector>

namespace engine {
class ScriptMachine;
}

namespace client {

// The classes that the scripts see, in the order in which they appear. `app/script_classes.h` fills in the lists.
struct LuaBinder {
  struct Binding {
    const char* name;             // as `Classes` knows it
    const char* table = nullptr;  // a global table that holds the class; null: the class is a global itself
  };
  std::vector<Binding> immediate;  // bound as soon as the scripts start
  // Bound one per frame after the login screen came up, so that the screen comes up fast.
  std::vector<Binding> deferred;

  void (*addModules)(ScriptMachine& scripts) = nullptr;  // adds modules of higher rooms before the first script runs
};

}  // namespace client
