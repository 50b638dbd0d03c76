#pragma once
#include "actors/things/thing_player.h"
#include "engine/values/value.h"
#include "records/things/sc_data.h"

namespace client {

// An object of an activity, which does something when the own player has walked up to it.
class ActivityEffect : public ThingPlayer {
 public:
  ActivityData* getData() const { return dynamic_cast<ActivityData*>(data().get()); }
  virtual void loadBodyComplete(const Value&) {}
  virtual void onClick() {}

 protected:
  void init() override {}
  void OnLoad(TemplateAsset& asset) override {
    ThingPlayer::OnLoad(asset);
    loadBodyComplete({});
  }
  void initBoxCollider() override {}
};

}  // namespace client
