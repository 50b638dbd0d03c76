#pragma once
#include <optional>
#include <string>

namespace engine {

// The first address of a host, in numbers. Waits for the name server.
std::optional<std::string> addressOfHost(const std::string& name);

}  // namespace engine
