#pragma once
#include <cstdint>
#include <vector>

#include "engine/assets/asset.h"

namespace engine {

// A picture: its size, and its pixels where somebody needs them.
class Texture : public Asset {
 public:
  enum class Wrap { repeat, clamp };
  enum class Filter { point, bilinear, trilinear };

  int width = 0;
  int height = 0;
  std::vector<uint8_t> pixels;  // red, green, blue and opacity of each pixel, the lowest row first; may be missing
  Wrap wrap = Wrap::repeat;
  Filter filter = Filter::bilinear;
};

// A picture that cameras and materials draw into.
class RenderTexture : public Texture {
 public:
  RenderTexture(int width, int height, int depthBits = 0);
  int depthBits;
};

void describe(Class<Texture> c);
void describe(Class<RenderTexture> c);

}  // namespace engine
