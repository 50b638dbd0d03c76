/*
 * Sets up the own role with a purse, checks its fashion for an item, and registers it for scripts
 * on top of UsData. The constructor and the moneyData property together keep the purse from ever
 * being null.
 */
#include "records/things/role_data.h"

#include "records/items/equip_vo.h"
#include "records/items/tool_util.h"
#include "records/role/money_data.h"
#include "records/things/nested_record.h"
#include "records/things/player_data.h"

namespace client {

RoleData::RoleData() : moneyData(std::make_shared<MoneyData>()) {}

bool RoleData::HasEquip(const std::string& equipId) const {
  // The role comes from PlayerData, not from `this`, so every RoleData gives the same answer.
  // isWornAt dereferences it unchecked and may be called only after the test of `own` in the
  // return.
  auto& own = the<PlayerData>().data;
  auto isWornAt = [&](int part) {
    auto item = itemAt(own->fashionList, part);
    return item && item->id == equipId;
  };
  return own && (isWornAt(ToolUtil::PART_CLOTH) || isWornAt(ToolUtil::PART_WEAPON));
}

void describe(Class<RoleData> c) {
  // A property instead of a field: a script that sets nil gets a new purse with all amounts 0.
  NestedRecord<&RoleData::moneyData>::describe(c, "moneyData");
  c.base<UsData>()
      .constructor<>()
      .method<&RoleData::HasEquip>("HasEquip")
      .field<&RoleData::chatScene>("chatScene")
      .field<&RoleData::freeReliveTimes>("freeReliveTimes")
      .field<&RoleData::FECar>("FECar")
      .field<&RoleData::myCar>("myCar")
      .field<&RoleData::vertigo>("vertigo")
      .field<&RoleData::getExp>("getExp")
      .field<&RoleData::isSworned>("isSworned")
      .field<&RoleData::isMarryed>("isMarryed")
      .field<&RoleData::isHelper>("isHelper")
      .field<&RoleData::isInQuickFunben>("isInQuickFunben")
      .field<&RoleData::factionState>("factionState")
      .field<&RoleData::childCount>("childCount");
}

}  // namespace client
