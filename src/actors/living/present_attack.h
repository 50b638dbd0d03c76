#pragma once
#include <memory>
#include <vector>

#include "engine/objects/object.h"

namespace engine {
class Node;
}

namespace client {

class AnimalPlayer;
class AttackVO;

// The attack that a living actor plays, from its first moment to the last. Scripts look for it in the record, as
// `attacking`, for the one that waits in the actor's `nextAttackVO`, and for its cast effect in `attackEffect`.
class PresentAttack {
 public:
  enum class End {
    clipEnded,
    replaced,  // by something newer, before the clip's end: what it hasn't hit yet is hit at once
    unseen,    // the body is hidden or gone, and with it the clip
    cancelled,
    dead,
  };

  explicit PresentAttack(AnimalPlayer& attacker) : attacker_(attacker) {}

  std::shared_ptr<AttackVO> vo() const;  // null for none
  void begin(std::shared_ptr<AttackVO> vo);
  void end(End reason);
  void dropQueued(End reason);
  void hasStruck() { hasStruck_ = true; }

  void hideBody();  // the parts of its model
  void showBody();  // those that it has hidden

  bool isSpin = false;                 // the spin skill runs, which goes on while the player walks
  std::weak_ptr<AttackVO> unseenCast;  // an attack without its cast effect: the clip's end replaces that effect's

 private:
  AnimalPlayer& attacker_;
  bool hasStruck_ = false;
  std::vector<Ref<Node>> hiddenParts_;
};

}  // namespace client
