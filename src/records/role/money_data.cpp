/*
 * Looks up the own role's money by currency number and gives scripts access to the purse. The
 * other fields, such as score and honor, have no number in getMoneyNum and are read directly.
 */
#include "records/role/money_data.h"

#include "engine/classes/class.h"

namespace client {

int64_t MoneyData::getMoneyNum(int type) const {
  switch (type) {
    case MoneyConfig::BIND_COPPER:
      return bind_coppper;
    case MoneyConfig::COPPER:
      return copper;
    case MoneyConfig::BIND_GOLD:
      return bind_gold;
    case MoneyConfig::GOLD:
      return gold;
    case MoneyConfig::TOTAL_COPPER:
      // Signed overflow is undefined, so the sum is taken unsigned and wraps instead: two fields
      // at the largest int64_t give -2.
      return int64_t(uint64_t(copper) + uint64_t(bind_coppper));  // scripts may have set anything
    default:
      return 0;
  }
}

void describe(Class<MoneyData> c) {
  c.constructor<>()
      .method<&MoneyData::getMoneyNum>("getMoneyNum")
      .field<&MoneyData::gold>("gold")
      .field<&MoneyData::bind_gold>("bind_gold")
      .field<&MoneyData::copper>("copper")
      .field<&MoneyData::bind_coppper>("bind_coppper")
      .field<&MoneyData::score>("score")
      .field<&MoneyData::exploit>("exploit")
      .field<&MoneyData::reputation>("reputation")
      .field<&MoneyData::treasureScore>("treasureScore")
      .field<&MoneyData::honor>("honor");
}

}  // namespace client
