#pragma once
#include <vector>

namespace engine {
class ScriptMachine;
}

namespace client {

// The classes that the scripts see, in the order in which they appear. Filled in by those who know them all.
struct LuaBinder {
  struct Binding {
    const char* name;             // as `Classes` knows it
    const char* table = nullptr;  // a global table that holds the class; none: the class is a global itself
  };
  std::vector<Binding> immediate;  // as soon as the scripts start
  std::vector<Binding> deferred;   // one per frame after the login screen came up, so that it comes up fast

  void (*addModules)(ScriptMachine& scripts) = nullptr;  // of higher rooms, before the first script runs
};

}  // namespace client
