#pragma once
#include "actors/things/thing_player.h"

namespace client {

// The marker of a jump point. Some have no model.
class JumpEffect : public ThingPlayer {
 public:
  void LoadModel() override;

 protected:
  void init() override {}
  void OnLoad(TemplateAsset& asset) override;
  void initBoxCollider() override;
};

}  // namespace client
