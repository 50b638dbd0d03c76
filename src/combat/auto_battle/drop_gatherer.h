#pragma once
#include <cstdint>
#include <deque>
#include <glm/vec2.hpp>
#include <map>
#include <set>

#include "engine/objects/object.h"

namespace client {

class DropItemThing;

// The part of auto-battle that walks from drop to drop. A drop asks the server by itself when the player stands on it.
class DropGatherer {
 public:
  enum Found { noDrop, onlyPoorOnes, noneYet, noRoom, someQueued };  // a later one counts over an earlier one
  static constexpr int unknownTime = -1;

  bool PickUp();  // true while that keeps the player from fighting
  Found GetPickUpThings();
  void reset() { *this = {}; }
  void interrupt() { setOffFrom_.clear(); }  // the player has been led elsewhere

  bool IsCanPickUp() const { return isCanPickUp_; }
  void setCanPickUp(bool isOn);

  int minProtectedTime = unknownTime;  // the server's second at which the first protected drop gets free; 0 for none

 private:
  bool refill();
  Found consider(DropItemThing& drop);
  bool goFor(DropItemThing& drop);

  bool isCanPickUp_ = true;
  std::deque<Ref<DropItemThing>> pickUpThings_;
  std::map<int64_t, glm::vec2> setOffFrom_;  // by drop: where the player stood when it last went for it
  std::set<int64_t> givenUp_;
};

}  // namespace client
