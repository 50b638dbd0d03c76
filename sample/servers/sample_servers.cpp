/*
 * Brings up the servers for one game folder: packs and publishes a second release, opens the game
 * world, and then lists the game server at the center under the port it was given.
 */
#include "sample/servers/sample_servers.h"

#include <fmt/format.h>

#include "core/environment/resource_common.h"
#include "engine/objects/services.h"
#include "packing/content_packer.h"
#include "packing/release.h"

namespace client {
namespace {

// Called while the members are initialized, so the release is complete on disk before the resource
// server starts, which it does in its constructor.
std::string withSecondRelease(const std::filesystem::path& game, const std::filesystem::path& served) {
  auto& stores = the<ResourceCommon>();
  packContent(game / "content", served / stores.RES_DIR_NAME, game / "newer");
  Release(served / stores.RES_DIR_NAME, 2, Release(stores.INLAY_AB_PATH(), 1)).publish();
  return served;
}

}  // namespace

SampleServers::SampleServers(const std::filesystem::path& game, const std::filesystem::path& data,
                             const std::string& signingSalt)
    : center_(signingSalt), resources_(withSecondRelease(game, data / "server")) {
  game_.openWorld(game / "content");
  center_.listGameServers(
      fmt::format(R"([{{"name": "Sea of Stars", "flag": "s1", "address": "127.0.0.1", "port": {}}}])", game_.port()));
  resources_.bytesPerSecond = 10000;  // so that one sees an update come
}

}  // namespace client
