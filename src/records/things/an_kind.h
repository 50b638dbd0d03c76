#pragma once

namespace client {

// What a scene object is. Plain numbers, as the server and the scripts send them.
struct AnKind {
  static constexpr int USER = 1;  // another player
  static constexpr int MONSTER = 2;
  static constexpr int NPC = 3;
  static constexpr int BiaoChe = 4;  // escort cart
  static constexpr int DROP_ITEM = 5;
  static constexpr int PET = 6;
  static constexpr int BEAUTY = 7;  // companion
  static constexpr int EFFECT = 8;
  static constexpr int EXIT = 9;
  static constexpr int PLAYER = 10;  // the own one
  static constexpr int ACTIVITY_THING = 11;
};

}  // namespace client
