#pragma once
#include "actors/living/animal_player.h"
#include "actors/living/follower.h"

namespace client {

// A player's companion, which the server moves.
class Beauty : public AnimalPlayer, public IFollower {
  // LATER(Beauty): all of it
};

class MyBeauty : public Beauty {};

}  // namespace client
