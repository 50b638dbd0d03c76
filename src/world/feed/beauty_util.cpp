#include "world/feed/beauty_util.h"

#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "engine/objects/services.h"

namespace client {

Json BeautyUtil::getConfig() { return the<ConfigManager>().table("beauty"); }
Json BeautyUtil::getInfoConfig() { return getConfig()["beauty_info"]; }

std::string BeautyUtil::getSrcById(int kind) {
  const Json kinds = getInfoConfig();
  for (const auto& [key, row] : kinds.entries()) {
    if (intIn(row["id"]) == kind) return row["model_id"].toText();
  }
  return {};
}

}  // namespace client
