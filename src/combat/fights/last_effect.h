#pragma once
#include "actors/things/activity_effect.h"

namespace engine {
class ParticleSystem;
}

namespace client {

// Marks the victim of a killing blow, until 80 ticks after the model has loaded or failed to.
class LastEffect : public ActivityEffect {
 public:
  static constexpr auto modelNodeName = "lastFightEffect";

  void loadBodyComplete(const Value&) override;
  void timeOut();

  std::string url;
  Ref<ParticleSystem> particle;

 protected:
  void OnError() override;

 private:
  void endSoon();
};

}  // namespace client
