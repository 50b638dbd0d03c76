#include "resources/packages/asset_life.h"

#include <utility>

#include "core/environment/resource_common.h"
#include "engine/log.h"
#include "engine/values/json.h"

namespace client {
namespace {

StringMap<int32_t> readLives(const Json& entries, const std::string& suffix) {
  StringMap<int32_t> lives;
  for (const auto& [key, value] : entries.entries()) {
    auto milliseconds = value.toInteger();
    if (milliseconds && std::in_range<int32_t>(*milliseconds)) {
      lives[key.toText() + suffix] = int32_t(*milliseconds);
    } else {
      logError("The life of the asset package {} can't be \"{}\"", key.toText(), value.toText());
    }
  }
  return lives;
}

}  // namespace

void AssetLife::SetAssetLife(const Json& hold, const Json& packages, const Json& types) {
  const std::string& suffix = the<ResourceCommon>().AB_FILE_SUFFIX;
  held_.clear();
  for (const Json& package : hold.items()) held_.insert(package.toText() + suffix);
  byPackage_ = readLives(packages, suffix);
  byType_ = readLives(types, "");
}

int32_t AssetLife::GetAssetLife(const std::string& package, ResourceType type) const {
  if (held_.contains(package)) return -1;
  if (auto found = byPackage_.find(package); found != byPackage_.end()) return found->second;
  auto found = byType_.find(resourceTypeNames[int(type)]);
  return found == byType_.end() ? 0 : found->second;
}

}  // namespace client
