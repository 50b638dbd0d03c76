#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/objects/shared.h"

namespace client {

// A spoken message.
class VoiceMsgVO : public Record {
 public:
  int64_t voiceId = 0;                  // 0 for one that this client has sent
  std::optional<std::string> vcontent;  // the packed recording
  int timestamp = 0;
  int64_t roleID = 0;
  int voiceLength = 0;  // seconds
};
void describe(Class<VoiceMsgVO> c);

}  // namespace client
