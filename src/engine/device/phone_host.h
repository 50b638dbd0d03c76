#pragma once
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <variant>
#include <vector>

#include "engine/objects/callback.h"

namespace engine {

// The program on the phone that the client runs in: its methods are called by name, and it sends messages back. The
// program and the tests set `answer`; without one every call fails.
class PhoneHost {
 public:
  struct Intent {  // for another program on the phone
    std::string action, address, program;
  };
  using Argument = std::variant<std::monostate, std::string, int, Intent>;
  // False when the host has no such method.
  std::function<bool(const std::string& method, const Argument& argument)> answer;

  // Throws when there is no host, or no such method.
  void call(const std::string& method, const Argument& argument = {});

  // Who gets the messages to a method of a named object.
  using Receiver = Callback<void(const std::string& text)>;
  void receive(const std::string& object, const std::string& method, Receiver receiver);

  // From any thread. Delivered on the main thread between two frames.
  void send(std::string object, std::string method, std::string text);
  void deliver();

 private:
  struct Message {
    std::string object, method, text;
  };
  std::map<std::pair<std::string, std::string>, Receiver> receivers_;
  std::mutex lock_;  // guards the queue
  std::vector<Message> queue_;
};

}  // namespace engine
