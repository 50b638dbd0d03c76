#pragma once
#include "core/hub/proxy.h"
#include "features/requests.h"

namespace client {

// Sworn brothers: a team that has taken an oath.
class SwornProxy : public Proxy {
 public:
  static constexpr auto NAME = "SwornProxy";
  SwornProxy();  // registers its handlers

  static std::span<const Request> requests();
};
using SwornCommand = FeatureCommand<SwornProxy>;

}  // namespace client
