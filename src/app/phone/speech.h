#pragma once
#include <string>

namespace client {

class ChatSendVO;

// The phone host writes down what the player says.
struct Speech {
  // Without the words that nobody may use; empty when nothing was said.
  static std::string allowedWords(std::string recognised);
  // With the recording, unless the player wants to send words only.
  static void send(ChatSendVO& message, const std::string& words);
};

}  // namespace client
