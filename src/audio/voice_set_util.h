#pragma once
#include <cstdint>

#include "engine/objects/services.h"
#include "features/role/setting_data.h"

namespace client {

// The bits of the player's settings for chat and voice.
enum class VoiceSetItemEnum : int32_t {
  isVoiceToWord = 64,  // send what was said as words
};

struct VoiceSetUtil {
  static bool GetValue(VoiceSetItemEnum item) { return the<SettingData>().chatInfo & int32_t(item); }
};

}  // namespace client
