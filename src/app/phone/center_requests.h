#pragma once
#include <string>
#include <string_view>

#include "engine/objects/callback.h"

namespace client {

// What the client asks of the makers' center server.
struct CenterRequests {
  static void Regstat(const std::string& type);  // counts the player; nobody waits for the answer
  // The scripts write the query and get the answer. When the request fails, nothing is called.
  static void SendMsgToPhp(const std::string& urlParam, Callback<void(const std::string& reply)> loadCallback);

  static std::string url(std::string_view path);         // on the server that the settings name
  static std::string queryValue(std::string_view text);  // encoded, so that it can't end the value or change the query
};

}  // namespace client
