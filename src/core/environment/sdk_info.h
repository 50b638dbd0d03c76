#pragma once
#include <cstdint>
#include <string>

#include "engine/device/application.h"
#include "engine/objects/services.h"

namespace client {

// What is known of the phone.
struct SDKInfo {
  std::string SystemVersion;
  std::string MACAddress;
  std::string IMEI;         // not every phone tells it
  int32_t TotalMemory = 0;  // megabytes
  bool isIPv4 = true;       // the kind of address that a game server was last reached by

  // As the phone host tells it: model, system version, MAC address, free memory and perhaps the IMEI, with "~" between.
  void SetPhoneInfo(const std::string& phoneInfo);

  static bool isWifi() { return the<Application>().reachability == Reachability::local; }
};

}  // namespace client
