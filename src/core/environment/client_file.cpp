/*
 * Checks paths against the folders that the client may use, after resolving them, and refuses the
 * others with an exception.
 */
#include "core/environment/client_file.h"

#include <stdexcept>

#include "core/environment/resource_common.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"

namespace client {
namespace {

bool liesIn(const std::string& path, const std::string& folder) {
  if (folder.empty() || path.find('\0') != path.npos) return false;
  // Links and ".." are resolved first: "/data/app/../x" becomes "/data/x", which seen from
  // "/data/app" is "../x" and so lies outside.
  auto rest = std::filesystem::weakly_canonical(path).lexically_relative(std::filesystem::weakly_canonical(folder));
  return !rest.empty() && *rest.begin() != "..";
}

}  // namespace

std::filesystem::path clientFile(const std::string& path) {
  auto& application = the<Application>();
  // A new ResourceCommon has an empty mPersistentDataPath and mDataPath, so its root comes from
  // Application alone.
  const std::string usualRoot = ResourceCommon().persistentDataPath();  // not the one that scripts may have moved
  for (auto& folder : {application.writableFolder, application.temporaryFolder, usualRoot}) {
    if (liesIn(path, folder)) return std::filesystem::weakly_canonical(path);
  }
  throw std::invalid_argument(path + " is none of the client's files");
}

std::filesystem::path readableFile(const std::string& path) {
  // The album picture must match exactly as text; a path allowed here is returned as given, not
  // resolved.
  if (path == the<AlbumPicture>().file || liesIn(path, the<Application>().packageStore)) return path;
  return clientFile(path);
}

}  // namespace client
