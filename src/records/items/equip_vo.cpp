/*
 * Fills equipment records from the row that the item table has for an id. getEquipVo makes a new
 * record and hands it to getInstanceEquipVo, which clears the descriptive fields, copies the cells
 * by column name and leaves the model, effects and main values to copyWornValues. The scripts can
 * call the first two and reach the fields under the names registered at the end.
 */
#include "records/items/equip_vo.h"

#include "engine/classes/class.h"
#include "records/items/item_row.h"
#include "records/items/tool_util.h"

namespace client {

// Makes a new record at each call and keeps none. Whoever shows one item after another can hand
// the same record to getInstanceEquipVo instead.
std::shared_ptr<EquipVO> EquipVO::getEquipVo(const std::string& id) {
  auto vo = std::make_shared<EquipVO>();
  getInstanceEquipVo(*vo, id);
  return vo;
}

// Returns the record that it was given, not a new one. Fields that are neither cleared here nor
// read from the row, such as intensifyLevel and jewel_list, keep what the caller had in them.
EquipVO& EquipVO::getInstanceEquipVo(EquipVO& vo, const std::string& id) {
  vo.id = id;
  // The row may lack these: they must not stay from the item that the record was before.
  vo.name.reset();
  vo.des.reset();
  // These must be cleared before the copying below, which would otherwise have its results wiped.
  vo.part = vo.use_lvl = vo.career = vo.color = 0;

  // The cells have a name of their own and are declared before the row, so they outlive it while
  // it is read.
  const Json cells = ToolUtil::table()[id];
  const ItemRow row(cells);
  row.copy("name", vo.name);
  row.copy("des", vo.des);
  row.copy("part", vo.part);
  row.copy("use_lvl", vo.use_lvl);
  row.copy("career", vo.career);
  row.copy("color", vo.color);
  row.copy("referenceId", vo.referenceId);
  vo.copyWornValues(row);
  return vo;
}

// Takes a row that is already open, so getInstanceEquipVo looks the item up once for both groups
// of values.
void EquipVO::copyWornValues(const ItemRow& row) {
  row.copy("srcCid", srcCid);
  // The column is spelled "effects", the field with one more f. The map is shared with the table,
  // not copied: a write into it would change the table's row, so to alter the effects of one item,
  // give the field a new value.
  row.share("effects", Json::Kind::map, efffects);
  row.copy("vipType", vipType);
  row.copy("attack", attack);
  row.copy("defence", defence);
  row.copy("hit", hit);
  row.copy("dodge", dodge);
  row.copy("crit", crit);
  row.copy("toughness", toughness);
}

// Fields such as name, des and color are not listed here, as they come with the base. The scripts
// know the fields by exactly these texts, "efffects" and "increaseHrut" included, so a corrected
// spelling would have to be made in the scripts too.
void describe(Class<EquipVO> c) {
  c.base<ToolVO>()
      .constructor<>()
      .classMethod<&EquipVO::getEquipVo>("getEquipVo")
      .classMethod<&EquipVO::getInstanceEquipVo>("getInstanceEquipVo")
      .method<&EquipVO::isWashed>("isWashed")
      .field<&EquipVO::part>("part")
      .field<&EquipVO::career>("career")
      .field<&EquipVO::equipStep>("equipStep")
      .field<&EquipVO::srcCid>("srcCid")
      .field<&EquipVO::attack>("attack")
      .field<&EquipVO::defence>("defence")
      .field<&EquipVO::hit>("hit")
      .field<&EquipVO::dodge>("dodge")
      .field<&EquipVO::crit>("crit")
      .field<&EquipVO::toughness>("toughness")
      .field<&EquipVO::crit_addit>("crit_addit")
      .field<&EquipVO::crit_derate>("crit_derate")
      .field<&EquipVO::crit_damage>("crit_damage")
      .field<&EquipVO::armor_piercing>("armor_piercing")
      .field<&EquipVO::magic>("magic")
      .field<&EquipVO::efffects>("efffects")
      .field<&EquipVO::intensifyLevel>("intensifyLevel")
      .field<&EquipVO::jewel_list>("jewel_list")
      .field<&EquipVO::specialJewel>("specialJewel")
      .field<&EquipVO::luckValue>("luckValue")
      .field<&EquipVO::attack_min>("attack_min")
      .field<&EquipVO::attack_max>("attack_max")
      .field<&EquipVO::defence_min>("defence_min")
      .field<&EquipVO::defence_max>("defence_max")
      .field<&EquipVO::hp>("hp")
      .field<&EquipVO::fashionVo>("fashionVo")
      .field<&EquipVO::equip_score>("equip_score")
      .field<&EquipVO::stars_level>("stars_level")
      .field<&EquipVO::attack_add_percent>("attack_add_percent")
      .field<&EquipVO::defence_add_percent>("defence_add_percent")
      .field<&EquipVO::armor_piercing_multi>("armor_piercing_multi")
      .field<&EquipVO::damage_multi>("damage_multi")
      .field<&EquipVO::reduction_multi>("reduction_multi")
      .field<&EquipVO::blood_multi>("blood_multi")
      .field<&EquipVO::armor_piercing_n>("armor_piercing_n")
      .field<&EquipVO::attack_piercing>("attack_piercing")
      .field<&EquipVO::defence_piercing>("defence_piercing")
      .field<&EquipVO::blood>("blood")
      .field<&EquipVO::copper_drop_percent>("copper_drop_percent")
      .field<&EquipVO::orange_drop_percent>("orange_drop_percent")
      .field<&EquipVO::magic_Attack>("magic_Attack")
      .field<&EquipVO::magic_Defence>("magic_Defence")
      .field<&EquipVO::magic_BloodPer>("magic_BloodPer")
      .field<&EquipVO::magic_AttackPer>("magic_AttackPer")
      .field<&EquipVO::magic_DefencePer>("magic_DefencePer")
      .field<&EquipVO::magic_armorPer>("magic_armorPer")
      .field<&EquipVO::magic_DamageMultiPer>("magic_DamageMultiPer")
      .field<&EquipVO::magic_ReductionMultiPer>("magic_ReductionMultiPer")
      .field<&EquipVO::equip_enchanting>("equip_enchanting")
      .field<&EquipVO::increaseHrut>("increaseHrut")
      .field<&EquipVO::reduceHurt>("reduceHurt")
      .field<&EquipVO::material>("material");
}

}  // namespace client
