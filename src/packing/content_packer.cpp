/*
 * Sorts a game's files into asset packages and writes them with a manifest of what each needs.
 * File paths decide the package and the name in it, and the texts in JSON files decide the needs;
 * a PackageStore does the writing. `packContent` wraps this with a state file beside the root, to
 * skip work when no file has changed. `checkScripts` stands apart: it loads the Lua scripts to
 * find their faults and writes nothing.
 */
#include "packing/content_packer.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <lua.hpp>
#include <map>
#include <memory>
#include <regex>
#include <set>
#include <stdexcept>

#include "engine/files/files.h"
#include "engine/script/script_error.h"
#include "engine/script/script_libraries.h"
#include "engine/texts/byte_order_mark.h"
#include "engine/texts/lower_case.h"
#include "engine/values/json.h"
#include "packing/package_store.h"

namespace client {
namespace fs = std::filesystem;
namespace {

using Packages = std::map<std::string, std::map<std::string, fs::path>>;  // the files of each, by their names in it

// What editors and file managers leave beside the real files.
bool isLeftOver(const fs::path& file) {
  const std::string name = file.filename(), suffix = file.extension();
  return name.starts_with('.') || name.starts_with('#') || name.ends_with('~') || suffix == ".bak" ||
         suffix == ".orig" || suffix == ".swp";
}

// By their paths below the folders. Those of a later folder take the place of earlier ones.
std::map<std::string, fs::path> filesOf(const std::string& content, const std::string& newer) {
  if (!fs::is_directory(content)) throw std::runtime_error("There is no folder " + content);
  std::map<std::string, fs::path> files;
  for (auto& folder : {content, newer}) {
    if (!fs::exists(folder)) continue;
    for (fs::recursive_directory_iterator entry(folder), end; entry != end; ++entry) {
      if (isLeftOver(entry->path())) {
        // A left-over folder such as .git is not entered, so nothing below it is packed either.
        entry.disable_recursion_pending();
      } else if (entry->is_regular_file()) {
        // Keys keep their capitals. UI/a.png is replaced by a newer UI/a.png, but not by ui/a.png:
        // those two stay apart here and clash in `sortIntoPackages`.
        files[entry->path().lexically_relative(folder).generic_string()] = entry->path();
      }
    }
  }
  return files;
}

// The package of a file, and its name there.
std::pair<std::string, std::string> placeOf(const std::string& path) {
  const std::string lowered = lowerCase(path), scripts = "lua/", shaders = "artresources/shader/";
  if (lowered.starts_with(scripts)) {
    size_t folderEnd = path.find('/', scripts.size());
    if (folderEnd == path.npos) throw std::runtime_error(path + " belongs in Lua/Game, Lua/Base or Lua/Config");
    // Lua/Game/System/Main.lua becomes System.Main.bytes in lua/game, with the capitals of the
    // asset kept. As the suffix is replaced, Main.lua and Main.json in one folder would get the
    // same name.
    std::string asset = fs::path(path.substr(folderEnd + 1)).replace_extension(".bytes").string();
    std::replace(asset.begin(), asset.end(), '/', '.');
    return {lowered.substr(0, folderEnd), asset};
  }
  // Folders below stay in the name: ArtResources/Shader/UI/gray.shader is ui/gray.shader in the
  // one package.
  if (lowered.starts_with(shaders)) return {shaders + "shader", lowered.substr(shaders.size())};
  fs::path file = lowered;
  // The one folder that the client asks for with capitals.
  if (file.parent_path() == "effects/mainui") file = "effects/mainUI" / file.filename();
  return {file.parent_path() / file.stem(), file.filename()};
}

Packages sortIntoPackages(const std::map<std::string, fs::path>& files) {
  Packages packages;
  for (auto& [path, file] : files) {
    auto [package, name] = placeOf(path);
    // `try_emplace` leaves the earlier file in place, so the error can name both.
    auto [taken, isFree] = packages[package].try_emplace(name, file);
    if (!isFree) {
      throw std::runtime_error(fmt::format("{} and {} would have the same name in the package {}: rename one of them",
                                           taken->second.string(), file.string(), package));
    }
  }
  return packages;
}

Json parseFile(const fs::path& file) {
  try {
    return Json::parse(readFile(file));
  } catch (const JsonError& error) {
    throw std::runtime_error(fmt::format("{}, {}", file.string(), error.what()));
  }
}

// Collects the packages that the JSON refers to at any depth. A text counts when all of it, in
// lower case, is the path of a package without suffix; the keys of maps are not looked at.
void findNeeds(const Json& json, const Packages& packages, std::set<std::string>& needs) {
  if (std::string text = lowerCase(std::string(json.text())); packages.contains(text)) needs.insert(text);
  for (const Json& item : json.items()) findNeeds(item, packages, needs);
  for (const auto& [key, value] : json.entries()) findNeeds(value, packages, needs);
}

std::vector<std::string> needsOf(const std::string& package, const Packages& packages) {
  std::set<std::string> needs;
  for (auto& [name, file] : packages.at(package)) {
    for (const char* suffix : {".prefab", ".scene", ".atlas", ".font"}) {
      if (name.ends_with(suffix)) findNeeds(parseFile(file), packages, needs);
    }
  }
  // A prefab and an atlas of the same name share a package, so a package may well refer to itself.
  needs.erase(package);
  return {needs.begin(), needs.end()};
}

// Tables lie among the scripts of Lua/Config and may have any suffix: those in lines, and JSON or the like.
bool isTable(const std::string& path, std::string_view text) {
  static const std::regex inLines("lua/config/(lang|errorcode|toolicon|role|subrole)\\..*");
  if (!path.starts_with("lua/config/")) return false;
  if (std::regex_match(path, inLines)) return true;
  text = withoutByteOrderMark(text);
  const size_t start = text.find_first_not_of(" \t\r\n");
  // No Lua statement begins with one of these characters, so a script is not taken for a table.
  // Blank text gives false and is loaded like a script.
  return start != text.npos && std::string_view("{[\"/0123456789").find(text[start]) != text.npos;
}

// Changes with every file.
std::string stateOf(const std::map<std::string, fs::path>& files) {
  std::string state;
  // The map is sorted, so unchanged files give the same text in whatever order the folders list
  // them. Moving the content elsewhere counts as a change, because the paths are absolute.
  for (auto& [path, file] : files) {
    state += fmt::format("{} {} {}\n", fs::absolute(file).string(), fs::file_size(file),
                         fs::last_write_time(file).time_since_epoch().count());
  }
  return state;
}

}  // namespace

void writePackages(const std::string& content, const std::string& resourceRoot, const std::string& newer) {
  const Packages packages = sortIntoPackages(filesOf(content, newer));
  std::map<std::string, std::vector<std::string>> needs;  // first: a broken file stops us before anything is written
  for (auto& [package, files] : packages) needs[package] = needsOf(package, packages);

  PackageStore store(resourceRoot);
  for (auto& [package, files] : packages) {
    std::vector<PackedFile> packed;
    for (auto& [name, file] : files) packed.push_back({name, readFile(file)});
    store.add(package, packed, std::move(needs[package]));
  }
  // Both calls go by what was added, so they must follow the loop. Old packages go last, when the
  // new manifest is in place.
  store.writeManifest();
  store.removeOthers();
}

void checkScripts(const std::string& content) {
  const std::unique_ptr<lua_State, decltype(&lua_close)> state(luaL_newstate(), lua_close);
  const std::regex foundByRequire("lua/(game|base|config)/.*\\.lua");
  std::string faults;
  for (auto& [path, file] : filesOf(content, {})) {
    const std::string lowered = lowerCase(path);
    if (!std::regex_match(lowered, foundByRequire)) continue;
    const std::string text = readFile(file);
    if (isTable(lowered, text) || text.starts_with(LUA_SIGNATURE)) continue;  // compiled code is for other clients
    if (loadScript(state.get(), text, "") != LUA_OK) {  // without a name, what is wrong begins with ":" and the line
      // Gives a line such as Main.lua:12: and the message. Faults are gathered, so that one run
      // shows those of all scripts.
      faults += (faults.empty() ? "" : "\n") + file.string() + lua_tostring(state.get(), -1);
    }
    // Drops the loaded script or the message, so the stack doesn't grow with each file.
    lua_settop(state.get(), 0);
  }
  if (!faults.empty()) throw ScriptError(faults);
}

bool packContent(const std::string& content, const std::string& resourceRoot, const std::string& newer) {
  // Taken before packing: a file edited meanwhile no longer matches the stored state, and the next
  // call packs again.
  const std::string state = stateOf(filesOf(content, newer));
  const std::string stateFile = resourceRoot + ".state";
  const bool packedBefore = fs::exists(stateFile);
  if (packedBefore && fs::exists(resourceRoot) && readFile(stateFile) == state) return false;
  // Without a state file the folder isn't known to come from here, and packing would delete the
  // packages in it that it didn't write.
  if (!packedBefore && fs::exists(resourceRoot)) throw std::runtime_error(resourceRoot + " holds something else");
  // Equals no real state, so after a failure or an interruption the next call packs again instead
  // of trusting half a result.
  writeFile(stateFile, "not finished");
  writePackages(content, resourceRoot, newer);
  writeFile(stateFile, state);
  return true;
}

}  // namespace client
