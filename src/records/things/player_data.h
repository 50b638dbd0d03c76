#pragma once
#include <map>
#include <memory>

#include "engine/objects/services.h"
#include "records/things/role_data.h"

namespace engine {
class Value;
}

namespace client {

// What the client knows about the player: the<PlayerData>(). Before there is a role, the answers are false, 0 or null.
class PlayerData : public Shared {
 public:
  const RoleData& role() const;  // for what can't do without one: throws before login

  int sceneId() const { return data ? data->sceneId : 0; }
  int baseSkill() const;
  std::shared_ptr<UsData> GetUIModelData() const;
  Value GetBodyList(int type) const;  // the live list, for scripts; `type` 1: the partner's

  bool isRole(int64_t id) const { return data && data->roleId == id; }
  bool isRoleOrShadow(int64_t id) const;
  bool isRoleThing(int64_t id) const;  // its pet or companion
  bool isRoleAll(int64_t id) const;    // any of those, or the partner; so 0 too, while there is no partner

  std::shared_ptr<RoleData> data;  // set by the scripts after login
  std::shared_ptr<UsData> PartnerData;
  int64_t shadowId = 0;                   // the copy that fights beside the player; ends with the RolePlayer
  std::map<int, float> skill_attack_dis;  // attack distances that the server has set, by skill
};
void describe(Class<PlayerData> c);

}  // namespace client
