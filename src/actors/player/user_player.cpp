#include "actors/player/user_player.h"

#include "actors/data/script_hooks.h"
#include "actors/data/us_data.h"
#include "engine/classes/class.h"

namespace client {

void UserPlayer::takeHooks() {
  onClickFun_ = UserModel::OnClick;
  onLoadFun = UserModel::OnLoad;
  onDestroyFun_ = UserModel::OnDestroy;
}

UsData* UserPlayer::usData() const { return dynamic_cast<UsData*>(data().get()); }

float UserPlayer::speedFactor() const {
  const UsData* user = usData();
  return user && user->mountsData ? user->mountsData->speed : 1;
}

// ---- followers

void UserPlayer::AddFollower(AnimalPlayer& follower) {
  if (!follower.data() || follower.gone()) return;
  Ref<AnimalPlayer>& place = followers[follower.data()->roleId];
  if (place) return;
  place = &follower;
  follower.owner = this;
  follower.inView = true;
  IsShieldFollower(follower) ? follower.SetActive(false) : follower.refreshModel();
}

void UserPlayer::RemoveFollower(AnimalPlayer& follower) {
  std::erase_if(followers, [&](auto& entry) { return !entry.second || entry.second == &follower; });
  follower.owner = nullptr;
}

bool UserPlayer::IsShieldFollower(AnimalPlayer& follower) { return UserModel::IsShieldFollower(this, &follower); }

// LATER(UserPlayer): these, and the rest of the class
void UserPlayer::CallOutPet(Pet&) {}
void UserPlayer::CallOutBeauty(Beauty&) {}
void UserPlayer::callBackPet() {}
void UserPlayer::callBackBeauty() {}
void UserPlayer::UpdateMount() {}
void UserPlayer::JumpDownMount(bool) {}
void UserPlayer::UpdateMountEffect() {}
bool UserPlayer::isRideOnMount() const { return false; }
void UserPlayer::PlayJump(int64_t, int, glm::vec2, bool) {}
void UserPlayer::StopJump() {}
void UserPlayer::cancelSkill(int, int) {}
void UserPlayer::doOtherAttack(std::shared_ptr<AttackVO>) {}
void UserPlayer::SetStone(bool) {}

void describe(Class<UserPlayer> c) {
  using Self = UserPlayer;
  c.base<AnimalPlayer>()
      .maker<&ThingPlayer::make<Self, Callback<void()>>>()
      .method<&Self::AddFollower>("AddFollower")
      .method<&Self::RemoveFollower>("RemoveFollower")
      .method<&Self::IsShieldFollower>("IsShieldFollower")
      .property<&Self::usData>("usData");
}

}  // namespace client
