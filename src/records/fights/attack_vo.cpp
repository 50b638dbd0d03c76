/*
 * Answers questions about an attack by comparing its ids with the player's data and settings at
 * the moment of the call.
 */
#include "records/fights/attack_vo.h"

#include <algorithm>

#include "records/role/setting_data.h"
#include "records/things/player_data.h"

namespace client {

bool AttackVO::aimsAt(int64_t id) const { return std::ranges::find(targets, id) != targets.end(); }

// False as long as there is no data of the own role.
bool AttackVO::aimsAtRole() const {
  const auto& role = the<PlayerData>().data;
  return role && aimsAt(role->roleId);
}

bool AttackVO::isAttackRole() const { return the<PlayerData>().isRole(attackId) || aimsAtRole(); }

bool AttackVO::isShielded() const {
  const auto& settings = the<SettingData>();
  return the<PlayerData>().isRoleAll(attackId) ? settings.isShieldSelfEffect : settings.isShieldEffect;
}

}  // namespace client
