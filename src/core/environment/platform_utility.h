#pragma once
#include "engine/device/application.h"
#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace client {

// What the client runs as. "Windows" is its desktop build, wherever that runs.
struct PlatformUtility {
  static bool IsAndroid() { return the<Application>().platform == Platform::android; }
  static bool IsIPhone() { return the<Application>().platform == Platform::ios; }
  static bool IsEditor() { return the<Application>().platform == Platform::editor; }
  static bool IsWindows() { return the<Application>().platform == Platform::desktop; }
};

void describe(Class<PlatformUtility> c);

}  // namespace client
