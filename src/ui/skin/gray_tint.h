#pragma once
#include "engine/values/color.h"

namespace client {

// The shaders of the user interface draw this tint in gray.
inline constexpr engine::Color grayTint{0, 1, 1, 1};

}  // namespace client
