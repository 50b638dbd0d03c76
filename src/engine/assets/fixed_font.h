#pragma once
#include "engine/assets/font.h"

namespace engine {

// For content that brings no fonts: East Asian characters are as wide as high, all others half as wide.
class FixedFont : public Font {
 public:
  FixedFont();
};

}  // namespace engine
