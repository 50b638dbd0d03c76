#pragma once
#include <cstdint>
#include <vector>

#include "engine/assets/asset.h"

namespace engine {

// A picture: its size, and its pixels where somebody needs them.
class Texture : public Asset {
 public:
  int width = 0;
  int height = 0;
  std::vector<uint8_t> pixels;  // red, green, blue and opacity of each, the lowest row first; may be missing
};

void describe(Class<Texture> c);

}  // namespace engine
