#pragma once
#include "engine/device/application.h"
#include "engine/objects/services.h"

namespace client {

// Sets how much effort goes into the picture: more looks better, less runs faster.
struct DeviceQuality {
  static void CreateRoleQuality() { the<Application>().qualityLevel = 3; }
  static void SetGoodQuality() { the<Application>().qualityLevel = 3; }
  static void SetFastestQuality() { the<Application>().qualityLevel = 0; }
};

}  // namespace client
