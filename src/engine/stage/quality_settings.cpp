/*
 * Makes the quality settings reachable by name for scripts. The level is the exception: it is read
 * from and written to the application directly, so there is no second copy here that could differ
 * from it.
 */
#include "engine/stage/quality_settings.h"

#include "engine/classes/class.h"
#include "engine/device/application.h"

namespace engine {

void describe(Class<QualitySettings> c) {
  c.classProperty<[] { return the<Application>().qualityLevel; },
                  [](int level) { the<Application>().qualityLevel = level; }>("level")
      .field<&QualitySettings::blendWeights>("blendWeights")
      .field<&QualitySettings::antiAliasing>("antiAliasing")
      .field<&QualitySettings::vSyncCount>("vSyncCount")
      .field<&QualitySettings::pixelLightCount>("pixelLightCount")
      .field<&QualitySettings::textureLimit>("textureLimit")
      .field<&QualitySettings::shadowDistance>("shadowDistance");
}

}  // namespace engine
