#pragma once
#include "actors/living/animal_player.h"

namespace client {

// The wedding float, which carries the couple.
class FlowerCarPlayer : public AnimalPlayer {
  // LATER(FlowerCarPlayer): all of it
};

}  // namespace client
