#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/objects/callback.h"

namespace client {

// Who listens to the traffic with the servers, if anybody does.
struct DebugConfig {
  // `type` is "send" or "receive", `ba` the bytes like "0C-00-FF".
  using Listener = Callback<void(int32_t msgId, int32_t errorCode, std::string_view type, const std::string& ba)>;

  bool isDebug = false;
  Listener msgFun;
};

}  // namespace client
