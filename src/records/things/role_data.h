#pragma once
#include "records/things/us_data.h"

namespace client {

class MoneyData;

// The own role.
class RoleData : public UsData {
 public:
  RoleData();

  // Whether the role in PlayerData wears this item as fashion clothes or weapon.
  bool HasEquip(const std::string& equipId) const;

  int chatScene = 0;
  std::shared_ptr<MoneyData> moneyData;  // never null
  int freeReliveTimes = 0;
  int64_t FECar = 0;     // the own league's escort cart that was shown last
  int64_t myCar = 0;     // the own escort cart
  bool vertigo = false;  // stunned
  int64_t getExp = 0;
  bool isSworned = false, isMarryed = false, isHelper = false;
  bool isInQuickFunben = false;  // in a quick dungeon
  int factionState = 0;
  int childCount = 0;
};
void describe(Class<RoleData> c);

}  // namespace client
