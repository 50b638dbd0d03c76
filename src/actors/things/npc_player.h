#pragma once
#include "actors/living/animal_player.h"

namespace client {

// Stands where it is, and can't be attacked. The scripts hide and show it.
class NpcPlayer : public AnimalPlayer {
 public:
  void SetNpcActive(bool isHide);  // true hides the NPC
  bool CanBeAttacked() override { return false; }

 protected:
  void init() override { takeHooks(); }
  void OnLoad(TemplateAsset& asset) override;
};

}  // namespace client
