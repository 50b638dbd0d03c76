#pragma once
#include <vector>

#include "engine/objects/callback.h"

namespace engine {

// Calls at the start of each frame, for those who wait for results of worker threads. A call ends with its object.
class Arrivals {
 public:
  void add(Callback<void()> arrival) { all_.push_back(std::move(arrival)); }
  void deliver();

 private:
  std::vector<Callback<void()>> all_;
};

}  // namespace engine
