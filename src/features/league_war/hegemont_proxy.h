#pragma once
#include "core/hub/proxy.h"
#include "features/requests.h"

namespace client {

// The leagues' war for territory.
class HegemontProxy : public Proxy {
 public:
  static constexpr auto NAME = "HegemontProxy";
  HegemontProxy();  // registers its handlers

  static std::span<const Request> requests();
};
using HegemontCommand = FeatureCommand<HegemontProxy>;

}  // namespace client
