/*
 * Answers questions about the own player from the role that scripts place in `data`, and registers
 * them for scripts. Most answers test `data` first, since there is none before login; role()
 * throws instead. The id checks build on each other: isRoleAll() joins the role, its shadow, its
 * pet or companion, and its partner.
 */
#include "records/things/player_data.h"

#include <stdexcept>

#include "core/global_var.h"

#include "engine/classes/class.h"
#include "records/fights/skill_const.h"
#include "records/items/body_equip_update_vo.h"

namespace client {

const RoleData& PlayerData::role() const {
  if (!data) throw std::logic_error("the player has no role yet");
  return *data;
}

int PlayerData::baseSkill() const {
  auto& byCareer = SkillConst::BASIC_SKILL;
  // The cast turns a negative career into a huge number, so the one comparison rules out both
  // ends: -1 gives 0, just as a career past the list does.
  return data && size_t(data->career) < byCareer.size() ? byCareer[size_t(data->career)] : 0;
}

std::shared_ptr<UsData> PlayerData::GetUIModelData() const { return data ? data->GetUIModelData() : nullptr; }

Value PlayerData::GetBodyList(int type) const {
  const std::shared_ptr<UsData> owner = type == 1 ? PartnerData : data;
  if (!owner) return Value::List();
  // The lambda holds its own shared pointer, so the list stays valid for a script even after
  // `data` or PartnerData is replaced. It then still shows the former owner's list.
  return Live<UsData::BodyList>::of([owner] { return &owner->bodyList; });
}

bool PlayerData::isRoleOrShadow(int64_t id) const {
  // The shadow counts only while the player's actor exists, as shadowId has no meaning beyond it.
  return isRole(id) || (data && the<GlobalVar>().player && shadowId == id);
}

bool PlayerData::isRoleThing(int64_t id) const {
  // Id 0 is ruled out, or it would match a role whose petId or beautyId is 0.
  return data && id != 0 && (id == data->petId || id == data->beautyId);
}

bool PlayerData::isRoleAll(int64_t id) const {
  return isRoleOrShadow(id) || isRoleThing(id) || (data && id == data->partnerId);
}

void describe(Class<PlayerData> c) {
  c.constructor<>()
      .classMethod<[] { return &the<PlayerData>(); }>("getInstance")
      .property<&PlayerData::baseSkill>("baseSkill")
      .method<&PlayerData::GetUIModelData>("GetUIModelData")
      .method<&PlayerData::GetBodyList>("GetBodyList")
      .method<&PlayerData::isRoleOrShadow>("isRoleOrShadow")
      .method<&PlayerData::isRoleThing>("isRoleThing")
      .method<&PlayerData::isRoleAll>("isRoleAll")
      .field<&PlayerData::data>("data")
      .field<&PlayerData::PartnerData>("PartnerData")
      .field<&PlayerData::skill_attack_dis>("skill_attack_dis");
}

}  // namespace client
