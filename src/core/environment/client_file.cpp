#include "core/environment/client_file.h"

#include <stdexcept>

#include "core/environment/resource_common.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"

namespace client {

std::filesystem::path clientFile(const std::string& path) {
  const std::filesystem::path file = std::filesystem::weakly_canonical(path);
  auto isIn = [&](const std::string& folder) {
    auto rest = file.lexically_relative(std::filesystem::weakly_canonical(folder));
    return !folder.empty() && !rest.empty() && *rest.begin() != "..";
  };
  auto& application = the<Application>();
  const std::string usualRoot = ResourceCommon().persistentDataPath();  // not the one that scripts may have moved
  bool allowed = isIn(application.writableFolder) || isIn(application.temporaryFolder) || isIn(usualRoot);
  if (!allowed || path.find('\0') != path.npos) throw std::invalid_argument(path + " is none of the client's files");
  return file;
}

}  // namespace client
