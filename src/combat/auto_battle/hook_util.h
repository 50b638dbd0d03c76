#pragma once
#include <cstdint>
#include <deque>
#include <vector>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace client {

// The player's settings for auto-battle, which is called "hook" everywhere: the<HookUtil>().
struct HookUtil : OneOfAKind {
  int autoPickUp = 1;          // the lowest quality of drops that are picked up
  bool autoAvoidBoss = false;  // true: in normal scenes bosses can't be attacked

  // Kept for the scripts.
  std::vector<int> SliderRange{1, 99}, lifeAndMagic{80, 80}, transferHp{20, 20};
  std::deque<bool> autoUseScroll{false, false};
  int autoUseDrug = 1;
  bool autoBuyDrug = true, autoRevive = true;
  int curLine = 0, totalLine = 0, targetLine = 0;
  int eatEquip = 0, autoDecompose = 0;
  int64_t beautyID = 0;
  int offlineHookRange = 0, offlineHookBoss = 0, offlineLeftSec = 0, offlinePkState = 0;
};
void describe(Class<HookUtil> c);

}  // namespace client
