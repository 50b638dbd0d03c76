#include "resources/loading/script_files.h"

#include <filesystem>
#include <stdexcept>

#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/objects/services.h"

namespace client {

std::string readForScripts(const std::string& path) {
  std::filesystem::path file = std::filesystem::weakly_canonical(path);
  auto isBelow = [&](const std::string& folder) {
    auto rest = file.lexically_relative(std::filesystem::weakly_canonical(folder));
    return !folder.empty() && !rest.empty() && *rest.begin() != "..";
  };
  auto& application = the<Application>();
  bool allowed =
      isBelow(application.writableFolder) || isBelow(application.temporaryFolder) || path == the<AlbumPicture>().file;
  if (!allowed) throw std::invalid_argument("scripts may not read " + path);
  return readFile(file);
}

}  // namespace client
