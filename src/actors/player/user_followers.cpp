// Those who follow a player: its pet, its companion and others.
#include <algorithm>

#include "actors/living/beauty.h"
#include "actors/living/pet.h"
#include "actors/player/user_player.h"
#include "records/things/script_hooks.h"
#include "records/things/us_data.h"
#include "world/registry/thing_util.h"

namespace client {

// ---- all of them

void UserPlayer::AddFollower(AnimalPlayer& follower) {
  if (!follower.data() || follower.gone() || gone() || &follower == this) return;
  const int64_t id = follower.data()->roleId;
  const bool hadAnotherId =
      std::erase_if(followers, [&](auto& entry) { return entry.first != id && entry.second == &follower; });
  Ref<AnimalPlayer>& place = followers[id];
  if (place) return;
  place = &follower;
  if (hadAnotherId) return;
  follower.owner = this;
  if (!follower.isLed()) return;
  follower.inView = true;
  showFollower(follower, isActive());
  if (follower.isActive()) follower.refreshModel();
}

bool UserPlayer::leads(const AnimalPlayer& follower) const {
  return std::ranges::any_of(followers, [&](const auto& entry) { return entry.second == &follower; });
}

// It shows when its leader does and nothing else hides it.
void UserPlayer::showFollower(AnimalPlayer& follower, bool isShow) {
  if (follower.isLed()) follower.SetActive(isShow && !IsShieldFollower(follower) && !follower.IsShield());
}

void UserPlayer::RemoveFollower(AnimalPlayer& follower) {
  const bool wasLed = follower.isLed();
  std::erase_if(followers, [&](auto& entry) { return !entry.second || entry.second == &follower; });
  follower.owner = nullptr;
  if (wasLed) follower.seeForItself();
}

bool UserPlayer::IsShieldFollower(AnimalPlayer& follower) { return UserModel::IsShieldFollower(this, &follower); }

// A visit may add and remove followers.
template <class Visit>
void UserPlayer::eachFollower(Visit visit) {
  for (auto next = followers.begin(); next != followers.end();) {
    const int64_t id = next->first;
    if (next->second) visit(*share(next->second.get()));
    next = followers.upper_bound(id);
  }
}

void UserPlayer::ShowFollower(bool isShow) {
  eachFollower([&](AnimalPlayer& follower) { showFollower(follower, isShow); });
}

void UserPlayer::NotifyFollowersMove() {
  eachFollower([&](AnimalPlayer& follower) {
    if (auto* listener = dynamic_cast<IFollower*>(&follower)) listener->onTargetMoved(*this);
  });
}

// They keep their owner, and don't follow again when it revives.
void UserPlayer::NotifyFollowersDead() {
  eachFollower([&](AnimalPlayer& follower) {
    if (auto* listener = dynamic_cast<IFollower*>(&follower)) listener->onTargetDead(*this);
    if (follower.isLed()) follower.seeForItself();
  });
  followers.clear();
}

void UserPlayer::releaseFollowers() {
  pet = nullptr;
  beauty = nullptr;
  eachFollower([&](AnimalPlayer& follower) {
    if (follower.isLed()) follower.seeForItself();
  });
  for (const auto& [id, follower] : std::exchange(followers, {})) {
    if (follower && follower->owner == this) follower->owner = nullptr;
    if (auto* listener = dynamic_cast<IFollower*>(follower.get())) listener->onTargetGone(*this);
  }
}

// ---- pet and companion

template <class Follower>
void UserPlayer::callOut(Follower& newcomer, Ref<Follower>& place, int64_t& idInRecord) {
  const int64_t id = newcomer.data()->roleId;
  const bool isNews = idInRecord == 0 || idInRecord != id;
  if (isNews && place && place->data() && place->data()->roleId == id) {
    idInRecord = id;
    place->setData(newcomer.data());
  } else {
    if (isNews && place) dismiss(*place);
    idInRecord = id;
    place = &newcomer;
    AddFollower(newcomer);
  }
  if (place) place->standBy();
}

void UserPlayer::CallOutPet(Pet& newPet) {
  if (const auto user = share(usData()); user && newPet.data()) callOut(newPet, pet, user->petId);
}

void UserPlayer::CallOutBeauty(Beauty& newBeauty) {
  const auto user = share(usData());
  if (!user || !newBeauty.data()) return;
  const bool isKnown = user->beautyId != 0 && user->beautyId == newBeauty.data()->roleId;
  isKnown ? AddFollower(newBeauty) : callOut(newBeauty, beauty, user->beautyId);
  newBeauty.updateDisplayName({});  // which contains its owner's: a companion may have come first
}

void UserPlayer::callOutFromRecord() {
  const auto user = share(usData());
  if (!user) return;
  const auto& registry = the<ThingUtil>();
  if (user->petId > 0) {
    auto* named = registry.get<Pet>(user->petId);
    named ? CallOutPet(*named) : void(user->petId = 0);
  }
  if (user->beautyId > 0) {
    auto* named = registry.get<Beauty>(user->beautyId);
    named ? CallOutBeauty(*named) : void(user->beautyId = 0);
  }
}

void UserPlayer::callBackPet() {
  if (!pet) return;
  if (usData()) usData()->petId = 0;
  dismiss(*std::exchange(pet, nullptr));
}

void UserPlayer::callBackBeauty() {
  if (!beauty) return;
  if (usData()) usData()->beautyId = 0;
  dismiss(*std::exchange(beauty, nullptr));
}

void UserPlayer::dismiss(AnimalPlayer& follower) {
  const auto kept = share(&follower);
  if (follower.owner) follower.owner->RemoveFollower(follower);
  the<ThingUtil>().remove(follower, true);
  follower.dispose();
}

}  // namespace client
