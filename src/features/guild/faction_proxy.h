#pragma once
#include "core/hub/proxy.h"
#include "features/requests.h"

namespace client {

// The guild's wars, guards and treasure maps. All else about guilds belongs to the scripts.
class FactionProxy : public Proxy {
 public:
  static constexpr auto NAME = "FactionProxy";
  FactionProxy();  // registers its handlers

  static std::span<const Request> requests();
};
using FactionCommand = FeatureCommand<FactionProxy>;

}  // namespace client
