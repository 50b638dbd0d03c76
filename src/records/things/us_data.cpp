#include "records/things/us_data.h"

#include <fmt/format.h>

#include "core/environment/resource_common.h"
#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "core/texts/lan_util.h"
#include "records/items/body_equip_update_vo.h"
#include "records/items/equip_vo.h"
#include "records/items/tool_util.h"
#include "records/role/faction_vo.h"
#include "records/role/friend_vo.h"
#include "records/role/fu_ben_util.h"
#include "records/role/team_vo.h"
#include "records/things/an_category.h"
#include "records/things/nested_record.h"
#include "records/things/player_data.h"

namespace client {

UsData::UsData() : factionVo(std::make_shared<FactionVo>()), teamVo(std::make_shared<TeamVo>()) {}

std::shared_ptr<EquipVO> UsData::itemAt(const Equipment& equipment, int part) {
  auto found = equipment.find(part);
  return found == equipment.end() ? nullptr : found->second;
}

// ---- looks

std::string UsData::modelPath() {
  auto clothes = itemAt(fashionList, ToolUtil::PART_CLOTH);
  if (!clothes) clothes = itemAt(equipList, ToolUtil::PART_CLOTH);
  return clothes ? ResourceCommon::Join({AnCategory::Role, clothes->srcCid}) : defaultModelPath();
}

std::string UsData::defaultModelPath() const { return fmt::format("{}/{}0001", AnCategory::Role, career); }
std::string UsData::headIconPath() const { return fmt::format("HeadIcon/u{}_s", career); }

std::shared_ptr<EquipVO> UsData::equipData() {
  auto equipped = itemAt(equipList, ToolUtil::PART_WEAPON);
  auto fashion = itemAt(fashionList, ToolUtil::PART_WEAPON);
  if (fashion && equipped) {
    fashion->luckValue = equipped->luckValue;
    fashion->intensifyLevel = equipped->intensifyLevel;
  }
  return fashion ? fashion : equipped;
}

std::string UsData::weaponPath() {
  auto weapon = equipData();
  return weapon ? ResourceCommon::Join({AnCategory::Role, weapon->srcCid}) : "";
}

std::string UsData::defaultWeaponPath() const { return fmt::format("{}/weapon_{}0001", AnCategory::Role, career); }
std::string UsData::xianqiPath() const { return AnCategory::GetXianQiModelPath(xianqiId); }

std::string UsData::spoorPath() const {
  const std::string name = entryIn(the<ConfigManager>().table("spoor"), spoorId)["effectName"].toText();
  return name.empty() ? "" : "zuji/" + name;
}

std::string UsData::jumpFxPath() const { return fmt::format("fight/jump_trail{}", career); }
std::string UsData::runFxPath() const { return fmt::format("fight/suduxian{}", career); }

std::shared_ptr<UsData> UsData::GetUIModelData() const {
  auto copy = std::make_shared<UsData>();
  copy->kind = AnKind::USER;
  copy->IsUI = true;
  copy->dir = 0;
  copy->roleId = roleId;
  copy->cid = cid;
  copy->setSrcCid(srcCid());
  copy->setCategory(category());
  copy->fashionList = fashionList;
  copy->equipList = equipList;
  constexpr int UsData::*looks[] = {&UsData::career,     &UsData::wingId,           &UsData::wingLvl,
                                    &UsData::talismanId, &UsData::talismanGrade,    &UsData::allIntensifyLvl,
                                    &UsData::xianqiId,   &UsData::special_equip_id, &UsData::spoorId,
                                    &UsData::lucky,      &UsData::cloakId};
  for (auto member : looks) (*copy).*member = this->*member;
  return copy;
}

std::shared_ptr<EquipVO> UsData::AddEquipData(int part, const std::string& equipID, bool isFashion) {
  return (isFashion ? fashionList : equipList)[part] = EquipVO::getEquipVo(equipID);
}

void UsData::SetMountData(int mountId, int mountLvl) {
  mountsData = mountId < 1 ? nullptr : std::make_shared<MountsData>(mountId, mountLvl);
}

// ---- among others

std::string UsData::nickname() const {
  const std::string plain = AnData::nickname();
  const bool isForeign = the<FuBenUtil>().isCrossServer && !worldName.empty() && kind != AnKind::PLAYER &&
                         !the<PlayerData>().isRole(masterId);
  const std::string withWorld = isForeign ? worldName + "\n" + plain : plain;
  if (masterId >= 1) return withWorld + LanUtil::getValue(132050);
  if (is_offline_hook) return plain;
  const bool isCopy = onLine == 1 && shadowTargetId <= 0;
  return isCopy ? plain + LanUtil::getValue(102641) : withWorld;
}

bool UsData::IsSameFaction(const UsData& other) const {
  return factionVo->index != 0 && factionVo->index == other.factionVo->index;
}

void describe(Class<UsData> c) {
  NestedRecord<&UsData::factionVo>::describe(c, "factionVo");
  NestedRecord<&UsData::teamVo>::describe(c, "teamVo");
  c.base<AnData>()
      .constructor<>()
      .method<&UsData::GetUIModelData>("GetUIModelData")
      .method<&UsData::AddEquipData>("AddEquipData")
      .method<&UsData::SetMountData>("SetMountData")
      .property<&UsData::equipData>("equipData")
      .property<&nilIfEmpty<UsData, &UsData::weaponPath>>("weaponPath")
      .property<&UsData::defaultWeaponPath>("defaultWeaponPath")
      .property<&UsData::xianqiPath>("xianqiPath")
      .property<&nilIfEmpty<UsData, &UsData::spoorPath>>("spoorPath")
      .property<&UsData::jumpFxPath>("jumpFxPath")
      .property<&UsData::runFxPath>("runFxPath")
      .field<&UsData::serverId>("serverId")
      .field<&UsData::serverPrev>("serverPrev")
      .field<&UsData::career>("career")
      .field<&UsData::pk_state>("pk_state")
      .field<&UsData::vipType>("vipType")
      .field<&UsData::skillBuffIcon>("skillBuffIcon")
      .field<&UsData::onLine>("onLine")
      .field<&UsData::equipList>("equipList")
      .field<&UsData::fashionList>("fashionList")
      .field<&UsData::bodyList>("bodyList")
      .field<&UsData::nearList>("nearList")
      .field<&UsData::mountsData>("mountsData")
      .field<&UsData::petId>("petId")
      .field<&UsData::beautyId>("beautyId")
      .field<&UsData::partnerId>("partnerId")
      .field<&UsData::isCollecting>("isCollecting")
      .field<&UsData::MaxBloodCap>("MaxBloodCap")
      .field<&UsData::currentHp>("currentHp")
      .field<&UsData::wingId>("wingId")
      .field<&UsData::wingLvl>("wingLvl")
      .field<&UsData::talismanId>("talismanId")
      .field<&UsData::talismanGrade>("talismanGrade")
      .field<&UsData::allIntensifyLvl>("allIntensifyLvl")
      .field<&UsData::xianqiId>("xianqiId")
      .field<&UsData::spoorId>("spoorId")
      .field<&UsData::militaryRank>("militaryRank")
      .field<&UsData::is_offline_hook>("is_offline_hook")
      .field<&UsData::masterId>("masterId")
      .field<&UsData::cloakId>("cloakId")
      .field<&UsData::titleId>("titleId")
      .field<&UsData::special_equip_id>("special_equip_id")
      .field<&UsData::boss_belong>("boss_belong")
      .field<&UsData::worldName>("worldName");
}

}  // namespace client
