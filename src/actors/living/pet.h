#pragma once
#include "actors/living/animal_player.h"
#include "actors/living/follower.h"

namespace client {

// A player's pet, which follows it on foot.
class Pet : public AnimalPlayer, public IFollower {
  // LATER(Pet): all of it
};

class MyPet : public Pet {};

}  // namespace client
