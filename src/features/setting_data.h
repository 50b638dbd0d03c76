#pragma once
#include <cstdint>

namespace client {

// The player's settings.
struct SettingData {
  int32_t chatInfo = 0;  // switches for chat and voice, see VoiceSetUtil
};

}  // namespace client
