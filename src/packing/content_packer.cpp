#include "packing/content_packer.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>

#include "engine/files/files.h"
#include "engine/texts/lower_case.h"
#include "engine/values/json.h"
#include "packing/package_store.h"

namespace client {
namespace fs = std::filesystem;
namespace {

using Packages = std::map<std::string, std::vector<PackedFile>>;

void add(Packages& packages, const std::string& path, std::string bytes) {
  const std::string lowered = lowerCase(path), scripts = "lua/", shaders = "artresources/shader/";
  if (lowered.starts_with(scripts)) {
    size_t name = path.find('/', scripts.size()) + 1;
    std::string asset = fs::path(path.substr(name)).replace_extension(".bytes").string();
    std::replace(asset.begin(), asset.end(), '/', '.');
    packages[lowered.substr(0, name - 1)].push_back({asset, std::move(bytes)});
  } else if (lowered.starts_with(shaders)) {
    packages[shaders + "shader"].push_back({lowered.substr(shaders.size()), std::move(bytes)});
  } else {
    fs::path file = lowered;
    packages[(file.parent_path() / file.stem()).string()].push_back({file.filename().string(), std::move(bytes)});
  }
}

void findNeeds(const Json& json, const Packages& packages, std::set<std::string>& needs) {
  if (std::string text = lowerCase(std::string(json.text())); packages.contains(text)) needs.insert(text);
  for (const Json& item : json.items()) findNeeds(item, packages, needs);
  for (const auto& [key, value] : json.entries()) findNeeds(value, packages, needs);
}

std::vector<std::string> needsOf(const std::string& package, const Packages& packages) {
  std::set<std::string> needs;
  for (const PackedFile& file : packages.at(package)) {
    for (const char* suffix : {".prefab", ".scene", ".atlas", ".font"}) {
      if (file.name.ends_with(suffix)) findNeeds(Json::parse(file.bytes), packages, needs);
    }
  }
  needs.erase(package);
  return {needs.begin(), needs.end()};
}

// Changes with every file.
std::string stateOf(const std::string& content) {
  std::set<std::string> files;
  for (auto& entry : fs::recursive_directory_iterator(content)) {
    if (!entry.is_regular_file()) continue;
    files.insert(entry.path().string() + " " + std::to_string(entry.file_size()) + " " +
                 std::to_string(entry.last_write_time().time_since_epoch().count()) + "\n");
  }
  std::string state;
  for (auto& file : files) state += file;
  return state;
}

}  // namespace

bool packContent(const std::string& content, const std::string& resourceRoot, const std::string& newer) {
  const std::string state = stateOf(content) + (fs::exists(newer) ? stateOf(newer) : "");
  const std::string stateFile = resourceRoot + ".state";
  const bool packedBefore = fs::exists(stateFile);
  if (packedBefore && readFile(stateFile) == state) return false;
  if (!packedBefore && fs::exists(resourceRoot)) throw std::runtime_error(resourceRoot + " holds something else");
  writeFile(stateFile, "not finished");
  fs::remove_all(resourceRoot);

  std::map<std::string, std::string> files;
  for (auto& folder : {content, newer}) {
    for (PackedFile& file : readFolder(folder)) files[file.name] = std::move(file.bytes);
  }
  Packages packages;
  for (auto& [name, bytes] : files) add(packages, name, std::move(bytes));
  PackageStore store(resourceRoot);
  for (auto& [package, files] : packages) store.add(package, files, needsOf(package, packages));
  store.writeManifest();
  writeFile(stateFile, state);
  return true;
}

}  // namespace client
