#pragma once
#include <optional>

namespace client {

// The nearest and the farthest distance from which the own player rushes to its target.
struct RushRange {
  float nearest = 0;
  float farthest = 0;
  bool operator==(const RushRange&) const = default;
};

// A skill as it is about to be used.
struct BaseSkill {
  void clear() {
    kid = 0;
    attackDis = 0;
  }

  int kid = 0;       // its id
  int skillIdx = 0;  // its slot
  float attackDis = 0;
  std::optional<RushRange> rushRange;
  bool need_target = false;
};

}  // namespace client
