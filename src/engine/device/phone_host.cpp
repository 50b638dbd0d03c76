#include "engine/device/phone_host.h"

#include <stdexcept>

#include "engine/log.h"

namespace engine {

void PhoneHost::call(const std::string& method, const Argument& argument) {
  if (!answer) throw std::runtime_error("no phone host to call \"" + method + "\" of");
  if (!answer(method, argument)) throw std::runtime_error("the phone host has no method \"" + method + "\"");
}

void PhoneHost::receive(const std::string& object, const std::string& method, Receiver receiver) {
  receivers_[{object, method}] = std::move(receiver);
}

void PhoneHost::send(std::string object, std::string method, std::string text) {
  std::lock_guard guard(lock_);
  queue_.push_back({std::move(object), std::move(method), std::move(text)});
}

void PhoneHost::deliver() {
  std::vector<Message> messages;
  {
    std::lock_guard guard(lock_);
    messages.swap(queue_);
  }
  for (auto& [object, method, text] : messages) {
    auto found = receivers_.find({object, method});
    Receiver receiver = found == receivers_.end() ? Receiver() : found->second;
    if (receiver) {
      guarded("Host message " + method, [&] { receiver(text); });
    } else {
      logWarning("The host's message \"{}\" to \"{}\" reaches nobody", method, object);
    }
  }
}

}  // namespace engine
