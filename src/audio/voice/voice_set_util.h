#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {
class Value;
}

namespace client {

// The bits of SettingData::chatInfo. Client code reads only `isVoiceToWord`; the others are the scripts'.
enum class VoiceSetItemEnum : int32_t {
  isDlb = 1,
  isShij = 2,
  isBp = 4,
  isDw = 8,
  isSys = 16,
  isVoiceToWord = 64,  // send what was said as words
  isShij2 = 128,
  isBp2 = 256,
  isDw2 = 512,
  isFriend = 1024,
  temp1 = 2048,
  temp2 = 4096,
  temp3 = 8192,
  temp4 = 16384,
  temp5 = 32768,
  temp6 = 65536,
  temp7 = 131072,
  temp8 = 262144,
};

// The player's options for chat and voice. A name that no bit has throws.
struct VoiceSetUtil : OneOfAKind {
  bool isOneOnClick = false;  // kept for the scripts

  static bool GetValue(VoiceSetItemEnum item);
  static bool GetValueByStr(std::string_view name);
  static void SetValue(std::string_view name, const Value& dict);  // from the check box `dict[name]`, if any

  // `pos`: the name of a bit, or a number with all bits that count.
  static bool getTick(int32_t chat_info, const Value& pos);
  static int32_t addTick(int32_t chat_info, const Value& pos);
  static int32_t subTick(int32_t chat_info, const Value& pos);
};

void describe(Class<VoiceSetUtil> c);

}  // namespace client
