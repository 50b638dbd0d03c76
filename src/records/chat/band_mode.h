#pragma once
#include <cstdint>

namespace client {

// How many samples a second of speech has.
enum class BandMode : int32_t { Narrow, Wide, Max };

}  // namespace client
