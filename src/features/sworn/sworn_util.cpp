#include "features/sworn/sworn_util.h"

#include "core/tables/config_manager.h"
#include "engine/objects/services.h"
#include "records/role/team_vo.h"
#include "records/things/player_data.h"

namespace client {

std::vector<std::string> SwornUtil::getPartnerNameList() {
  std::vector<std::string> names;
  const auto& role = the<PlayerData>().data;
  if (!role) return names;
  for (const auto& member : role->teamVo->mems) {
    if (member && member->id != role->roleId) names.push_back(member->name.value_or(""));
  }
  return names;
}

std::string SwornUtil::getPartnerName() {
  const auto names = getPartnerNameList();
  return names.empty() ? "" : names.size() == 1 ? names[0] : names[0] + "、" + names[1];
}

Json SwornUtil::getSwornConfig() { return the<ConfigManager>().table("brother"); }
Json SwornUtil::getSwornMissionConfig() { return the<ConfigManager>().table("brother_task"); }

}  // namespace client
