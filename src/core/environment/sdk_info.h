#pragma once

namespace client {

// What is known of the phone.
struct SDKInfo {
  bool isIPv4 = true;  // the kind of address that a game server was last reached by
};

}  // namespace client
