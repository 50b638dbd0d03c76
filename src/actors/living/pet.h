#pragma once
#include "actors/living/animal_player.h"
#include "actors/living/follower.h"

namespace client {

class PetTitleAndName;

// A player's pet, which follows it on foot. It can't be tapped.
class Pet : public AnimalPlayer, public IFollower {
 public:
  void standBy();  // puts it beside its owner
  void onTargetMoved(AnimalPlayer& leader) override;
  void walking(const Path& paths) override;
  void attack(std::shared_ptr<AttackVO> vo) override;
  void frameScript() override;

  void initTitle() override;
  void updateDisplayName(const std::string&) override;  // from its record, 10 ticks later
  void TitleRotationChange(const glm::quat& rotation) override;
  void SetWatchingStatue() override;

 protected:
  static constexpr float PET_PLAYER_DISTANCE = 1.5f;  // from this distance on it follows …
  static constexpr float PET_PLAYER_DISTANCE2 = 1;    // … and from this one when its owner has further to go

  void OnLoad(TemplateAsset& asset) override;
  void initBoxCollider() override {}
  void tearDown() override;

  void followSoon();  // along `pathArr_`: at once, or after its attack
  virtual void setOff();
  float distanceToOwner() const;
  bool takePath(const Path& ownersPath);  // puts its own path into `pathArr_`; false while the pet is near enough

  Path pathArr_;

 private:
  void loadEffect();
  void fillPlate();
  void followIfFree();

  bool isToFollow_ = false;
  Ref<PetTitleAndName> titleAndname_;
};

// The own role's pet. It follows what the own player reports to the server, and tells the scripts where it goes.
class MyPet : public Pet {
 public:
  void onTargetMoved(AnimalPlayer& leader) override;

 protected:
  void OnLoad(TemplateAsset& asset) override;
  void ShowNameAndShadow() override;
  void tearDown() override;
  void setOff() override;

 private:
  void watchDistance();
  void checkDistance();
  void moveToServer(const Path& pointArr);
};

}  // namespace client
