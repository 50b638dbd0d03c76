#include "sample/servers/sample_servers.h"

#include <fmt/format.h>

namespace client {

SampleServers::SampleServers(const std::filesystem::path& resources, const std::string& signingSalt)
    : center_(signingSalt), resources_(resources) {
  center_.listGameServers(
      fmt::format(R"([{{"name": "Sea of Stars", "flag": "s1", "address": "127.0.0.1", "port": {}}}])", game_.port()));
  resources_.bytesPerSecond = 2000;  // so that one sees an update come
}

}  // namespace client
