#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace client {

// What a version file says.
struct VersionInfo {
  int64_t resources = 0;
  int64_t package = 0;  // the installation
  int64_t code = 0;     // the package of code in it
};

// Which versions there are, and whether the server has newer ones.
class VersionManager {
 public:
  // Lines "key=value" that are known by their order. What follows an unreadable one is 0; none when that is the first.
  static std::optional<VersionInfo> GetVersionInfo(const std::string& text);

  std::optional<VersionInfo> inlayVersions;  // what was installed
  std::optional<VersionInfo> serverVersions;
  int64_t localResVersion = 0;  // up to which earlier updates have fetched all resources; 0: none has

  bool IsNeedUpdateRes() const;
  bool IsNeedUpdatePackage() const;
};

}  // namespace client
