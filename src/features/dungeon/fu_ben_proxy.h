#pragma once
#include "core/hub/proxy.h"
#include "features/requests.h"

namespace client {

// Dungeons, their teams, and sweeps ("mop-ups"): what the scripts' screens ask of the server, and what it answers.
class FuBenProxy : public Proxy {
 public:
  static constexpr auto NAME = "FuBenProxy";
  FuBenProxy();  // registers its handlers

  static std::span<const Request> requests();

 private:
  // The ids of the requests without a body that handlers send too.
  static constexpr int fastMopup = 11401203, moneyPopup = 11401206, getFubenList = 10400918;
};
using FuBenCommand = FeatureCommand<FuBenProxy>;

}  // namespace client
