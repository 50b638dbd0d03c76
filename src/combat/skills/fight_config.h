#pragma once
#include <set>

namespace client {

// What is allowed and pending in the own player's fights: the<FightConfig>().
struct FightConfig {
  void mulitSkill(bool isUse) { useMulit = isUse; }

  enum class ForbiddenBy { exit, cruise };
  void forbidSkills(ForbiddenBy reason, bool isForbidden) {
    isForbidden ? void(forbiddenBy_.insert(reason)) : void(forbiddenBy_.erase(reason));
    canUseSkill = forbiddenBy_.empty();
  }

  bool canUseSkill = true;
  bool useMulit = false;  // a skill with several targets is pending

 private:
  std::set<ForbiddenBy> forbiddenBy_;
};

}  // namespace client
