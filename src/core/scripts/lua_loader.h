#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/services.h"

namespace client {

// Reads scripts and tables by name: "System.Main", "System/Main", "lang". Each search path is an asset package; the
// desktop build takes loose files below the same paths first.
class LuaLoader {
 public:
  void AddLuaPath(std::string path);
  std::string ReadFile(const std::string& name);    // throws when nothing has this name
  std::string ReadConfig(const std::string& name);  // a table; those of the desktop build may hold comments
  void Dispose() { packages_.reset(); }             // whoever reads next opens the packages anew
  void beforeEnd() { Dispose(); }

  // An open package: gives the bytes of an asset. It is closed when the function is dropped.
  using Package = std::function<std::optional<std::string>(const std::string& asset)>;

  // ---- hooks for the room that loads packages

  // Whether the game has this package, even if its file is missing: not every game has one for each search path.
  std::function<bool(const std::string& package)> hasPackage = [](auto&) { return true; };
  std::function<Package(const std::string& package)> openPackage;  // null when the package can't be loaded
  // From now on `openPackage` opens the copy that was installed with the client. A damaged package has to be fetched
  // again.
  std::function<void(const std::string& package, bool damaged)> useInstalledCopy;
  std::function<void()> renewPackages;  // closes all packages of the client: from now on the newest are opened
  std::function<void()> closePackages;  // when the client ends

 private:
  std::optional<std::string> readLooseFile(const std::string& name) const;
  void openPackages();
  std::vector<std::string> open(const std::vector<std::string>& names);

  std::vector<std::string> searchPaths_;
  std::optional<std::vector<Package>> packages_;
};

}  // namespace client
