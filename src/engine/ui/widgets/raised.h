#pragma once
#include "engine/to_int.h"

namespace engine {

// A higher depth or render queue. A plain sum could overflow: scripts may have chosen the highest number there is.
constexpr int raised(int depth, int by = 1) { return toInt(double(depth) + by); }

}  // namespace engine
