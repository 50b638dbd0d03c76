#include "engine/urls/host_names.h"

#include <netdb.h>

#include <thread>

#include "engine/objects/services.h"

namespace engine {
namespace {

std::optional<std::string> firstAddress(const std::string& name, int flags) {
  addrinfo hints{}, *found = nullptr;
  hints.ai_flags = flags;
  if (name.empty() || getaddrinfo(name.c_str(), nullptr, &hints, &found) != 0) return {};
  char text[NI_MAXHOST];
  const int failure = getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
  freeaddrinfo(found);
  if (failure) return {};
  return text;
}

}  // namespace

std::optional<std::string> addressOfHost(const std::string& name) { return firstAddress(name, AI_ADDRCONFIG); }

HostLookup::HostLookup(const std::string& name) {
  answer_->address = firstAddress(name, AI_NUMERICHOST);
  answer_->done = name.empty() || answer_->address;
  if (answer_->done) return;
  // Nothing can interrupt the question, so its thread is on its own.
  std::thread([answer = answer_, name, ask = the<NameServer>().ask] {
    answer->address = ask(name);
    answer->done = true;
  }).detach();
}

}  // namespace engine
