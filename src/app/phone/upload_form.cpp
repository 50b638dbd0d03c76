#include "app/phone/upload_form.h"

#include <stdexcept>

#include "core/environment/runtime_environment.h"
#include "core/global_var.h"
#include "core/util.h"
#include "engine/objects/services.h"
#include "records/things/player_data.h"

namespace client {

std::vector<FormPart> uploadForm(std::string bytes, const std::string& saveName) {
  const std::string& salt = the<SigningSalt>().text;
  if (salt.empty()) throw std::runtime_error("uploads need the setting \"signing salt\"");
  auto& environment = the<RuntimeEnvironment>();
  const RoleData& role = the<PlayerData>().role();
  std::string roleId = std::to_string(role.roleId), time = std::to_string(the<GlobalVar>().server_tick);
  return {{"file", std::move(bytes), saveName, "image/png"},
          {"channel", environment.channel},
          {"flag", environment.flag},
          {"server", std::to_string(environment.serverId)},
          {"role_name", role.nickname()},
          {"role_id", roleId},
          {"time", time},
          {"market", std::to_string(environment.market)},
          {"sign", Util::md5(roleId + time + salt)}};
}

}  // namespace client
