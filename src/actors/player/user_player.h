#pragma once
#include "actors/living/animal_player.h"

namespace client {

class Beauty;
class Pet;
class UsData;

// A player, with what it wears, what it rides, and those who follow it.
class UserPlayer : public AnimalPlayer {
 public:
  using AnimalPlayer::AnimalPlayer;
  UsData* usData() const;  // null for a record of another class

  // ---- followers

  void AddFollower(AnimalPlayer& follower);
  void RemoveFollower(AnimalPlayer& follower);
  virtual bool IsShieldFollower(AnimalPlayer& follower);
  void CallOutPet(Pet& pet);
  void CallOutBeauty(Beauty& beauty);
  void callBackPet();
  void callBackBeauty();

  std::map<int64_t, Ref<AnimalPlayer>> followers;  // by id
  Ref<Pet> pet;
  Ref<Beauty> beauty;

  // ---- riding

  virtual void UpdateMount();
  void JumpDownMount(bool isClearMountData);
  void UpdateMountEffect();
  bool isRideOnMount() const;
  float speedFactor() const override;

  // ---- jumps and skills

  void PlayJump(int64_t jumpId, int step, glm::vec2 end, bool showAction);
  virtual void StopJump();
  void cancelSkill(int skillId, int flag);
  void doOtherAttack(std::shared_ptr<AttackVO> vo);
  void SetStone(bool isStone);
  bool CanAttack() const { return !isXuanZhuan_; }

  int jumpStep = 0;

 protected:
  void takeHooks() override;
  void EnterViewActionState() override {}
  virtual void ResetShaderChangeHide(Node&) {}

  bool isXuanZhuan_ = false;  // the spin skill runs
};

void describe(Class<UserPlayer> c);

}  // namespace client
