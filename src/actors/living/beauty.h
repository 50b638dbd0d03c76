#pragma once
#include "actors/living/animal_player.h"
#include "actors/living/follower.h"

namespace client {

// A player's companion, which the server moves. It can't be tapped.
class Beauty : public AnimalPlayer, public IFollower {
 public:
  void standBy();  // puts it where its record says, facing as its owner does

  void updateDisplayName(const std::string&) override;  // the name is made from its owner's
  void TitleRotationChange(const glm::quat&) override {}
  void SetWatchingStatue() override;

 protected:
  void initBoxCollider() override {}
  void tearDown() override;
};

// The own role's companion, which tells the server when it has loaded.
class MyBeauty : public Beauty {
 protected:
  void OnLoad(TemplateAsset& asset) override;
  void ShowNameAndShadow() override;
};

}  // namespace client
