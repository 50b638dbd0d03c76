#pragma once

namespace client {

// Values of `AnData::monsterType`.
struct MonsterType {
  static constexpr int elite = 2;  // always shows its life bar
  static constexpr int boss = 3;
  static constexpr int collectable = 4;
};

}  // namespace client
