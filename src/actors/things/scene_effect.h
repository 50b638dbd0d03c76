#pragma once
#include "actors/things/thing_player.h"

namespace client {

// A decoration in the registry: only a model, placed as its record says.
class SceneEffect : public ThingPlayer {
 public:
  bool IsShield() override;
  void standOnGround() override;

 protected:
  void init() override {}
  bool IsCreateRootObject() const override { return false; }
  void OnLoad(TemplateAsset& asset) override;
};

}  // namespace client
