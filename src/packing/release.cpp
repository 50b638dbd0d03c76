#include "packing/release.h"

#include <fmt/format.h>

#include <filesystem>
#include <functional>

#include "engine/files/files.h"
#include "engine/files/gzip.h"

namespace client {
namespace fs = std::filesystem;
namespace {

// What the client needs before the login. The rest comes while the player is in the game.
bool isForeground(const std::string& package) {
  return package.starts_with("lua/") || package.starts_with("manifest/") || package.starts_with("ui/");
}

}  // namespace

Release::Release(std::string root, int32_t version, const Release& before) : root_(std::move(root)), version_(version) {
  for (auto& entry : fs::recursive_directory_iterator(root_)) {
    if (entry.path().extension() != ".ab") continue;
    std::string package = entry.path().lexically_relative(root_).generic_string();
    size_t content = std::hash<std::string>()(readFile(entry.path()));
    auto old = before.packages_.find(package);
    bool isOld = old != before.packages_.end() && old->second.content == content;
    packages_[package] = {isOld ? old->second.version : version, content};
  }
}

void Release::install() const {
  fs::path store = fs::path(root_).parent_path();
  writeFile(store / "version", versions());
  writeFile(store / "update.data", list());
}

void Release::publish() const {
  for (const char* platform : {"android", "ios"}) {
    writeFile(fmt::format("{}/version_{}.txt", root_, platform), versions());
    writeFile(fmt::format("{}/all_{}.data", root_, platform), list());
  }
}

std::string Release::versions() const { return fmt::format("resources={}\npackage=1\ncode=1\n", version_); }

std::string Release::list() const {
  std::string lines;
  for (auto& [path, package] : packages_) {
    lines += fmt::format("{},{},{},{},1\n", path, package.version, fs::file_size(root_ + "/" + path),
                         isForeground(path) ? 2 : 1);
  }
  return gzip(lines);
}

}  // namespace client
