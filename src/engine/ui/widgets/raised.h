#pragma once
#include "engine/to_int.h"

namespace engine {

// A depth or render queue that lies so much higher. Scripts may have chosen the highest that there is.
constexpr int raised(int depth, int by = 1) { return toInt(double(depth) + by); }

}  // namespace engine
