#pragma once
#include "actors/things/activity_effect.h"

namespace client {

// An exit of the guild war, or the place where a treasure map says to dig.
class FightEffect : public ActivityEffect {
 public:
  void loadBodyComplete(const Value&) override;
  void onClick() override;

 protected:
  void initBoxCollider() override;
};

}  // namespace client
