#pragma once
#include <string>

namespace client {

// What the phone's SDK reports, "code;text", becomes notifications.
struct SDKMessageHandle {
  static bool HandleMessage(const std::string& msg);  // false for any other message
};

}  // namespace client
