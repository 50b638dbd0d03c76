#pragma once
#include "engine/objects/shared.h"

namespace engine {
class Value;
}

namespace client {

// The values of a holy soldier, a kind of equipment.
class HolySoldierVO : public Record {
 public:
  void SetData(const Value& source);  // a HolySoldierVO, or the scripts' table of a ProtoItem

  int refine_level = 0;
  int holy_id = 0;
  int attack_low = 0, attack_up = 0;
  int crit = 0, toughness = 0, health = 0;
};
void describe(Class<HolySoldierVO> c);

}  // namespace client
