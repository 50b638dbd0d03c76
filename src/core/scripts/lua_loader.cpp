#include "core/scripts/lua_loader.h"

#include <algorithm>
#include <stdexcept>

#include "core/environment/platform_utility.h"
#include "core/environment/resource_common.h"
#include "engine/device/client_files.h"
#include "engine/log.h"
#include "engine/texts/byte_order_mark.h"
#include "engine/texts/lower_case.h"

namespace client {
namespace {

// The length of the comment at the start of a text: to the end of the line, or to "*/" in the same line.
size_t commentLength(std::string_view text) {
  if (text.starts_with("//")) return std::min(text.find('\n'), text.size());
  if (!text.starts_with("/*")) return 0;
  size_t end = text.find("*/", 2);
  return end < text.find('\n') ? end + 2 : 0;
}

std::string withoutComments(std::string_view text) {
  std::string kept;
  bool quoted = false;
  while (!text.empty()) {
    if (size_t length = quoted ? 0 : commentLength(text)) {
      text.remove_prefix(length);
      continue;
    }
    if (text[0] == '"') quoted = !quoted;
    if (text[0] == '\n') quoted = false;
    std::string_view next = text.substr(0, quoted && text[0] == '\\' ? 2 : 1);
    kept += next;
    text.remove_prefix(next.size());
  }
  return kept;
}

}  // namespace

void LuaLoader::AddLuaPath(std::string path) {
  if (!path.ends_with('/')) path += '/';
  searchPaths_.push_back(std::move(path));
}

std::string LuaLoader::ReadFile(const std::string& name) {
  if (PlatformUtility::IsWindows()) {
    if (auto text = readLooseFile(name)) return withoutByteOrderMark(std::move(*text));
  }
  if (!packages_) openPackages();
  std::string asset = name + ".bytes";
  std::replace(asset.begin(), asset.end(), '/', '.');
  for (auto& package : *packages_) {
    if (auto text = package(asset)) return withoutByteOrderMark(std::move(*text));
  }
  throw std::runtime_error("lua file not find:-----------------" + asset);
}

std::string LuaLoader::ReadConfig(const std::string& name) {
  std::string text = ReadFile(name);
  return PlatformUtility::IsWindows() ? withoutComments(text) : text;
}

// The last part of the name may be written in other letter cases and with any suffix.
std::optional<std::string> LuaLoader::readLooseFile(const std::string& name) const {
  std::string path = name;
  std::replace(path.begin(), path.end(), '.', '/');
  const ClientFiles files;
  for (const std::string& searchPath : searchPaths_) {
    std::filesystem::path wanted = the<ResourceCommon>().AB_PATH() + "/" + searchPath + path;
    std::string baseName = lowerCase(wanted.filename().string());
    std::optional<std::filesystem::path> found;
    for (auto& file : files.filesIn(wanted.parent_path())) {
      bool fits = file.extension() != ".meta" && lowerCase(file.stem().string()) == baseName;
      if (fits && (!found || file < *found)) found = file;
    }
    if (found) return files.read(*found);
  }
  return {};
}

// Scripts and tables belong together: when one package is damaged, all come from the copies that were installed.
void LuaLoader::openPackages() {
  packages_.emplace();
  if (!openPackage) return;
  std::vector<std::string> names;
  for (const std::string& path : searchPaths_) {
    std::string name = lowerCase(path.substr(0, path.size() - 1)) + the<ResourceCommon>().AB_FILE_SUFFIX;
    if (hasPackage(name)) names.push_back(std::move(name));
  }
  std::vector<std::string> damaged = open(names);
  if (damaged.empty()) return;
  packages_->clear();
  for (const std::string& name : names) {
    useInstalledCopy(name, std::find(damaged.begin(), damaged.end(), name) != damaged.end());
  }
  open(names);
}

// Gives the names of those that can't be opened.
std::vector<std::string> LuaLoader::open(const std::vector<std::string>& names) {
  std::vector<std::string> damaged;
  for (const std::string& name : names) {
    if (Package package = openPackage(name)) {
      packages_->push_back(std::move(package));
    } else {
      logError("lua文件损坏，需要重新下载:{}", name);
      damaged.push_back(name);
    }
  }
  return damaged;
}

}  // namespace client
