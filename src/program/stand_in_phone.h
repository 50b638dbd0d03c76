#pragma once
#include "engine/device/phone_host.h"

namespace sample {

// The phone that the sample runs on. It knows who the player is, and ends the client when the player leaves the game.
// The sample's scripts play that player: they get a hand.
class SamplePhone {
 public:
  // Or the client goes on when the player has left, for those who want to look at it.
  explicit SamplePhone(bool endsClient);

  bool answer(const std::string& method, const engine::PhoneHost::Argument& argument) const;

 private:
  bool endsClient_;
};

}  // namespace sample
