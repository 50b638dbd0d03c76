#pragma once
#include <vector>

#include "records/items/tool_vo.h"

namespace client {

class ItemRow;

// More values, of equipment that is worn for its looks.
class FashionVo : public Record {
 public:
  int type = 0;
  int serverLeftTime = 0;
  int part = 0;
  int permant = 0;  // permanent
  int can_convert = 0;
  int exipre_exist = 0;  // whether the item stays when it has expired
  int configTime = 0;
  bool show = false;
  int price = 0;
  int shop_type = 0;
};

class EquipVO : public ToolVO {
 public:
  EquipVO() { serverMore = true; }

  // Make equipment with only as many values of the table as it takes to show it on a player.
  static std::shared_ptr<EquipVO> getEquipVo(const std::string& id);
  static EquipVO& getInstanceEquipVo(EquipVO& vo, const std::string& id);
  void copyWornValues(const ItemRow& row);  // model, effects and the main values
  bool isWashed() const { return false; }

  int part = 0;  // see ToolUtil
  int career = 0;
  int equipStep = 0;
  std::string srcCid;  // its model
  int attack = 0, defence = 0, hit = 0, dodge = 0, crit = 0, toughness = 0;
  float crit_addit = 0, crit_derate = 0;
  int crit_damage = 0, armor_piercing = 0, magic = 0;
  // The table's own map, or what the scripts have set: the "path" of a weapon's effect, and the luck that "open"s it.
  Value efffects;
  int intensifyLevel = 0;
  std::vector<Value> jewel_list, specialJewel;  // the scripts' tables of ProtoPairObj
  int luckValue = 0;
  int attack_min = 0, attack_max = 0, defence_min = 0, defence_max = 0, hp = 0;
  std::shared_ptr<FashionVo> fashionVo;

  // Kept for the scripts.
  int equip_score = 0, stars_level = 0;
  int attack_add_percent = 0, defence_add_percent = 0;
  int armor_piercing_multi = 0, damage_multi = 0, reduction_multi = 0, blood_multi = 0;
  int armor_piercing_n = 0, attack_piercing = 0, defence_piercing = 0, blood = 0;
  int copper_drop_percent = 0, orange_drop_percent = 0;
  int magic_Attack = 0, magic_Defence = 0, magic_BloodPer = 0, magic_AttackPer = 0, magic_DefencePer = 0;
  int magic_armorPer = 0, magic_DamageMultiPer = 0, magic_ReductionMultiPer = 0;
  int equip_enchanting = 0;
  float increaseHrut = 0, reduceHurt = 0;  // more damage dealt, less taken
  Text material;
};
void describe(Class<EquipVO> c);

}  // namespace client
