#pragma once
#include <vector>

namespace engine {
struct ClassInfo;
}

namespace client {
using namespace engine;

// The classes that the scripts see. Filled in by those who know them all.
struct LuaBinder {
  struct Binding {
    const ClassInfo& (*info)();
    const char* table = nullptr;  // a global table that holds the class; none: the class is a global itself
  };
  std::vector<Binding> immediate;  // as soon as the scripts start
  std::vector<Binding> deferred;   // one per frame after the login screen came up, so that it comes up fast
};

}  // namespace client
