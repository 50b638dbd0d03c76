/*
 * A plain record of a light's settings, without behaviour of its own.
 */
#pragma once
#include <cstdint>

#include "engine/scenes/component.h"
#include "engine/values/color.h"

namespace engine {

enum class LightType { spot, directional, point, area };

// Keeps what templates and scripts set.
struct Light : Component {
  LightType type = LightType::point;
  Color color = white;
  float intensity = 1;
  float range = 10;
  float spotAngle = 30;
  bool shadows = false;
  // All 32 bits are set, so by default no layer is masked out.
  uint32_t cullingMask = ~0u;
};

void describe(Class<Light> c);

}  // namespace engine
