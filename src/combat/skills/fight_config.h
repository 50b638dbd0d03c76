#pragma once

namespace client {

// What is allowed and pending in the own player's fights: the<FightConfig>().
struct FightConfig {
  void mulitSkill(bool isUse) { useMulit = isUse; }

  bool canUseSkill = true;
  bool useMulit = false;  // a skill with several targets is pending
};

}  // namespace client
