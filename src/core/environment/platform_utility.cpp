/*
 * Describes the platform checks as class properties, which scripts read without a call; each read
 * compares the Application's platform anew.
 */
#include "core/environment/platform_utility.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<PlatformUtility> c) {
  c.constructor<>()
      .classProperty<&PlatformUtility::IsAndroid>("IsAndroid")
      .classProperty<&PlatformUtility::IsIPhone>("IsIPhone")
      .classProperty<&PlatformUtility::IsEditor>("IsEditor")
      .classProperty<&PlatformUtility::IsWindows>("IsWindows");
}

}  // namespace client
