#pragma once
#include <filesystem>
#include <string>

#include "sample/servers/center_server.h"
#include "sample/servers/game_server.h"
#include "sample/servers/resource_server.h"

namespace client {

// All that the sample's client talks to, on loopback. The center server lists the game server.
class SampleServers {
 public:
  // For the game that has been installed. The resource server offers a second release of it, with the files of
  // `game`/newer, out of `data`/server.
  SampleServers(const std::filesystem::path& game, const std::filesystem::path& data, const std::string& signingSalt);

  GameServer& game() { return game_; }
  std::string center() const { return center_.address(); }
  std::string resources() const { return resources_.url(); }

 private:
  GameServer game_;
  CenterServer center_;
  ResourceServer resources_;
};

}  // namespace client
