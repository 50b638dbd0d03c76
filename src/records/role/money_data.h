#pragma once
#include <cstdint>

#include "engine/objects/shared.h"

namespace client {

// The currencies.
struct MoneyConfig {
  static constexpr int BIND_COPPER = 0;
  static constexpr int COPPER = 1;
  static constexpr int BIND_GOLD = 2;
  static constexpr int GOLD = 3;
  static constexpr int TOTAL_COPPER = 4;
};

// The own role's purse.
class MoneyData : public Record {
 public:
  int64_t getMoneyNum(int type) const;  // 0 for a type that is no currency

  int64_t gold = 0;
  int64_t bind_gold = 0;
  int64_t copper = 0;
  int64_t bind_coppper = 0;
  int64_t score = 0;
  int exploit = 0;
  int64_t reputation = 0;
  int treasureScore = 0;
  int honor = 0;
};
void describe(Class<MoneyData> c);

}  // namespace client
