#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/objects/shared.h"

namespace client {

// A chat message that the player sends, also a spoken one.
class ChatSendVO : public Record {
 public:
  int32_t channel = 0;                  // 6: to one role
  int64_t roleid = 0;                   // that role
  int32_t chatType = 0;                 // 1: words that were recognised in speech
  int32_t voiceLen = 0;                 // seconds
  std::optional<std::string> wcontent;  // the words
  std::optional<std::string> vcontent;  // the recording
  std::string ChatConnectionName = "ChatConnection";

  void SendVoice();
  void SendFriendVoice();  // to `roleid`, whatever the channel
};
void describe(Class<ChatSendVO> c);

}  // namespace client
