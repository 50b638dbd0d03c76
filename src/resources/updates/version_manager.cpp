#include "resources/updates/version_manager.h"

#include <algorithm>
#include <sstream>

#include "core/environment/runtime_environment.h"
#include "engine/log.h"
#include "engine/texts/number_text.h"

namespace client {

std::optional<VersionInfo> VersionManager::GetVersionInfo(const std::string& text) {
  VersionInfo info;
  bool readable = false;
  std::istringstream lines(text);
  for (int64_t* value : {&info.resources, &info.package, &info.code}) {
    std::string line;
    std::getline(lines, line);
    if (trimmed(line).empty()) break;
    auto number = numberIn<int64_t>(line.substr(line.find('=') + 1));
    if (!number) {
      logError("数据解析失败:{}", text);
      break;
    }
    *value = *number;
    readable = true;
  }
  return readable ? std::optional(info) : std::nullopt;
}

bool VersionManager::IsNeedUpdateRes() const {
  int64_t held = std::max(inlayVersions.value_or(VersionInfo()).resources, localResVersion);
  return the<RuntimeEnvironment>().checkVersion && serverVersions && held < serverVersions->resources;
}

bool VersionManager::IsNeedUpdatePackage() const {
  return the<RuntimeEnvironment>().checkVersion && inlayVersions && serverVersions &&
         inlayVersions->package < serverVersions->package;
}

}  // namespace client
