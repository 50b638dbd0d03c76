#pragma once
#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {

enum class BlendWeights { oneBone = 1, twoBones = 2, fourBones = 4 };

// Keeps what scripts set. The level of quality itself is the application's.
struct QualitySettings : OneOfAKind {
  BlendWeights blendWeights = BlendWeights::twoBones;
  int antiAliasing = 0, vSyncCount = 0, pixelLightCount = 2, textureLimit = 0;
  float shadowDistance = 40;
};

void describe(Class<QualitySettings> c);

}  // namespace engine
