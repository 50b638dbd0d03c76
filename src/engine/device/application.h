#pragma once
#include <string>

#include "engine/callbacks.h"
#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {

enum class Platform { android, ios, desktop, editor };
enum class Reachability { none, carrier, local };
enum class Orientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };

// The program, the device that it runs on and its screen: what a phone would tell the client. Whoever starts a client
// fills it in; tests change it at any time.
struct Application : OneOfAKind {
  std::string version = "1.0.0";
  std::string identifier = "client";
  Platform platform = Platform::android;
  Reachability reachability = Reachability::local;

  // Without "/" at the end. They may lie on different file systems.
  std::string packageStore;    // read only: what was installed with the client
  std::string dataFolder;      // the installed program
  std::string writableFolder;  // outlives the process
  std::string temporaryFolder;

  std::string microphone;    // the file that stands in for one, a setting
  std::string albumPicture;  // the file that the player last chose in the phone's album

  std::string deviceId = "device";
  std::string hardwareAddress;  // of the first network interface, like "02:00:00:00:00:01"
  std::string deviceModel = "phone";
  int systemMemory = 4096;  // megabytes

  int screenWidth = 1136;
  int screenHeight = 640;
  Orientation orientation = Orientation::LandscapeLeft;
  int qualityLevel = 3;  // of the picture: 0 is the fastest
  bool runInBackground = false;
  bool screenSleeps = true;

  Callbacks<> onLowMemory;
  // For each line of the log and its level, at the start of the next frame. What they write themselves is left out.
  Callbacks<std::string, LogLevel> onLog;

  bool quitting = false;  // the loop ends after the frame in which this was set
  int exitCode = 0;       // that the scripts ask for
  void quit() { quitting = true; }
};
void describe(Class<Application> c);

}  // namespace engine
