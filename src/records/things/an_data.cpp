/*
 * Holds what pets and companions do differently from other living objects, and registers the
 * fields that all of them share for scripts. A pet finds its model through the scripts' table of
 * appearances, not through srcCid as ThingData does. A companion only changes how its name is
 * shown.
 */
#include "records/things/an_data.h"

#include "core/environment/resource_common.h"
#include "core/log_once.h"
#include "core/texts/lan_util.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "records/fights/attack_vo.h"
#include "records/things/an_category.h"
#include "records/things/script_hooks.h"

namespace client {

// The category is set here because ThingData::category() fills it in only once there is a srcCid,
// which modelPath() below doesn't need. Without it the path could lack its folder.
PetData::PetData() {
  kind = AnKind::PET;
  setCategory(AnCategory::MONSTER);
}

// Not a mere getter: it can replace appearanceId, and scripts reach it through the modelPath
// property of ThingData.
std::string PetData::modelPath() {
  constexpr int fallback = 1;
  auto appearance = petAppearance(appearanceId);
  // With id 77 unknown, the error is logged, the id becomes 1 and the lookup is repeated. Later
  // calls start from 1, so the error doesn't return until another unknown id is set. When 1 itself
  // is missing, a second lookup would be pointless, and the code goes on without an appearance.
  // petAppearance also gives null while the whole table is missing, which counts as unknown too.
  if (!appearance && appearanceId != fallback) {
    logError("宠物配置没有这个宠物id:{}", appearanceId);
    appearanceId = fallback;
    appearance = petAppearance(fallback);
  }
  // A missing appearance and an entry without a module_name both end as an empty name, and so in
  // the message below.
  const std::string name = appearance ? appearance->get("module_name").toText().value_or("") : "";
  if (!name.empty()) return ResourceCommon::Join({category(), name});
  logErrorOnce(fmt::format("The tables name no model for the pet {}", appearanceId));
  return "";
}

// The suffix is added at each read and is not stored, so reading the name repeatedly doesn't
// lengthen it.
std::string BeautyData::nickname() const { return AnData::nickname() + LanUtil::getValue(117056); }

// The fields of ThingData come in through the base. isLifeless() is not registered, so it serves
// client code only.
void describe(Class<AnData> c) {
  c.base<ThingData>()
      .constructor<>()
      .field<&AnData::attacking>("attacking")
      .field<&AnData::lvl>("lvl")
      .field<&AnData::hp>("hp")
      .field<&AnData::mp>("mp")
      .field<&AnData::maxHp>("maxHp")
      .field<&AnData::maxMp>("maxMp")
      .field<&AnData::attack>("attack")
      .field<&AnData::attack_lower>("attack_lower")
      .field<&AnData::attack_upper>("attack_upper")
      .field<&AnData::defence>("defence")
      .field<&AnData::defence_lower>("defence_lower")
      .field<&AnData::defence_upper>("defence_upper")
      .field<&AnData::hit>("hit")
      .field<&AnData::dodge>("dodge")
      .field<&AnData::crit>("crit")
      .field<&AnData::toughness>("toughness")
      .field<&AnData::exp>("exp")
      .field<&AnData::lucky>("lucky")
      .field<&AnData::slaughter>("slaughter")
      .field<&AnData::crit_addit>("crit_addit")
      .field<&AnData::crit_derate>("crit_derate")
      .field<&AnData::crit_damage>("crit_damage")
      .field<&AnData::armor_piercing>("armor_piercing")
      .field<&AnData::immortal_attack>("immortal_attack")
      .field<&AnData::immortal_defence>("immortal_defence")
      .field<&AnData::skill_damage>("skill_damage")
      .field<&AnData::skill_reduction>("skill_reduction")
      .field<&AnData::monsterType>("monsterType")
      .field<&AnData::flying>("flying")
      .field<&AnData::fighting>("fighting")
      .field<&AnData::totalFighting>("totalFighting")
      .field<&AnData::spd>("spd")
      .field<&AnData::bornTime>("bornTime")
      .field<&AnData::deadTime>("deadTime")
      .field<&AnData::IsUI>("IsUI")
      .field<&AnData::isInProtect>("isInProtect")
      .field<&AnData::colorId>("colorId")
      .field<&AnData::killValue>("killValue")
      .field<&AnData::repelled>("repelled")
      .field<&AnData::hurt>("hurt")
      .field<&AnData::sky_hit>("sky_hit")
      .field<&AnData::hideName>("hideName")
      .field<&AnData::deadType>("deadType")
      .field<&AnData::deadSoundType>("deadSoundType")
      .field<&AnData::damage>("damage")
      .field<&AnData::reduction>("reduction")
      .field<&AnData::camp_id>("camp_id");
}

}  // namespace client
