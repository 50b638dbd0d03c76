#pragma once
#include <string>

namespace client {

class ChatSendVO;

// The phone host writes down what the player says.
struct Speech {
  // The recognised words without those that nobody may use; empty when nothing was said.
  static std::string allowedWords(std::string recognised);
  // Sends the message with its words and, unless the player wants to send words only, the recording.
  static void send(ChatSendVO& message, const std::string& words);
};

}  // namespace client
