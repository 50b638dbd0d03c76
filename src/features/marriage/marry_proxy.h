#pragma once
#include "core/hub/proxy.h"
#include "features/requests.h"

namespace client {

// Proposals, weddings with their cruise, flowers and wishes.
class MarryProxy : public Proxy {
 public:
  static constexpr auto NAME = "MarryProxy";
  MarryProxy();  // registers its handlers

  static std::span<const Request> requests();
};
using MarryCommand = FeatureCommand<MarryProxy>;

}  // namespace client
