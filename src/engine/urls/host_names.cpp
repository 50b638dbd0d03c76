#include "engine/urls/host_names.h"

#include <netdb.h>

namespace engine {

std::optional<std::string> addressOfHost(const std::string& name) {
  addrinfo* found = nullptr;
  if (name.empty() || getaddrinfo(name.c_str(), nullptr, nullptr, &found) != 0) return {};
  char text[NI_MAXHOST];
  const int failure = getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
  freeaddrinfo(found);
  if (failure) return {};
  return text;
}

}  // namespace engine
