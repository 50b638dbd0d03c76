#pragma once

namespace client {

class ThingPlayer;

struct PlayerClick {
  // Has the own player attack, collect or look at what was tapped; of a peaceful player it only shows the head.
  static void clickThing(ThingPlayer& target);
};

}  // namespace client
