/*
 * Numbers the releases of a folder of packages and writes the lists by which clients update.
 * `packNext` reads the record of the last release, packs the new content into the root and scans
 * that root into the next release, which then writes its own record and its lists. Hashes in the
 * record decide which packages keep their old version. `install` and `publish` write the same list
 * and differ in where they put it.
 */
#include "packing/release.h"

#include <fmt/format.h>

#include <filesystem>
#include <regex>
#include <sstream>
#include <stdexcept>

#include "core/environment/resource_common.h"
#include "core/util.h"
#include "engine/files/files.h"
#include "engine/files/gzip.h"
#include "engine/objects/services.h"
#include "engine/packages/assets.h"
#include "engine/packages/package_manifest.h"
#include "packing/content_packer.h"

namespace client {
namespace fs = std::filesystem;
namespace {

// What the client needs before the login. The rest comes while the player is in the game, where a map would be too
// late: it is read only once, when its scene begins. The default bodies stand in for all that is still to come.
bool isForeground(const std::string& package) {
  static const std::regex folders("(lua|manifest|mpt|ui|artresources/shader)/.*");
  // Below artresources/prefabs, role/10001.ab and role/weapon_10001.ab match, but role/10002.ab
  // doesn't, since regex_match compares the whole path.
  static const std::regex defaultBodies(
      "artresources/prefabs/(role/(weapon_)?[0-9]0001|monster/(500000003|801010001|600000001)|600000001)\\.ab");
  return std::regex_match(package, folders) || std::regex_match(package, defaultBodies);
}

std::vector<std::string> needsIn(const PackageManifest* manifest, const std::string& package) {
  return manifest ? manifest->needsOf(package) : std::vector<std::string>();
}

bool hasPackages(const fs::path& root) {
  // The iterator throws on a missing folder, which here only means that nothing was packed yet.
  if (!fs::exists(root)) return false;
  for (auto& entry : fs::recursive_directory_iterator(root)) {
    if (entry.path().extension() == ".ab") return true;
  }
  return false;
}

}  // namespace

// Suppose `version` is 5 and a package had version 2 before: with the same hash it keeps 2, with
// another it gets 5, as a new package does. Packages that are gone from the folder drop out.
Release::Release(std::string root, int32_t version, const Release& before) : root_(std::move(root)), version_(version) {
  for (auto& entry : fs::recursive_directory_iterator(root_)) {
    if (entry.path().extension() != ".ab") continue;
    // With forward slashes on every platform, as in the record and in the patterns of
    // `isForeground`.
    std::string package = entry.path().lexically_relative(root_).generic_string();
    if (package.find_first_of(",\n") != package.npos) {
      throw std::runtime_error(package + " can't stand in an update list: its name has a comma or a line break");
    }
    std::string content = Util::md5(readFile(entry.path()));
    auto old = before.packages_.find(package);
    bool isOld = old != before.packages_.end() && old->second.content == content;
    packages_[package] = {isOld ? old->second.version : version, content};
  }
}

int32_t Release::packNext(const std::string& content, const std::string& servedFolder) {
  checkScripts(content);
  const fs::path root = fs::path(servedFolder) / the<ResourceCommon>().RES_DIR_NAME, recordFile = root / "release.txt";
  if (!fs::exists(recordFile)) {
    // A new record would give all of these packages version 2, whatever versions clients already
    // have of them.
    if (hasPackages(root)) throw std::runtime_error(root.string() + " holds packages of an unknown release");
    writeFile(recordFile, "1\n");
  }
  const Release before = fromRecord(readFile(recordFile));
  // A first line that is no number leaves the version at 0. This is tested before any package is
  // written.
  if (before.version_ < 1) throw std::runtime_error(recordFile.string() + " is damaged");
  writePackages(content, root);
  const Release next(root, before.version_ + 1, before);
  // Recorded before it is published: a failure between the two only skips a number. The other way
  // round, the next run could give the same number to different packages.
  writeFile(recordFile, next.record());
  next.publish();
  return next.version_;
}

void Release::install() const {
  // The root must not end in a slash, or its parent path would be the root itself.
  fs::path store = fs::path(root_).parent_path();
  writeFile(store / "update.data", list());
  writeVersions(store / "version");
}

// The version comes last: a client that sees it finds all that belongs to it.
void Release::publish() const {
  const std::string paths = root_ + "/res_path.txt";
  if (!fs::exists(paths)) writeFile(paths, "1,0\n");  // no market has a folder of its own
  for (const char* platform : {"android", "ios"}) {
    writeFile(fmt::format("{}/all_{}.data", root_, platform), list());
    writeVersions(fmt::format("{}/version_{}.txt", root_, platform));
  }
}

// The lines below ours are the makers': the versions of the whole client and of its code.
void Release::writeVersions(const std::string& file) const {
  // Only the first line is replaced: "resources=4\npackage=1\ncode=3\n" becomes
  // "resources=5\npackage=1\ncode=3\n". The kept part begins with its line break. A file without
  // any line break gets the default lines.
  const std::string old = fs::exists(file) ? readFile(file) : "";
  const size_t rest = old.find('\n');
  writeFile(file,
            fmt::format("resources={}{}", version_, rest == old.npos ? "\npackage=1\ncode=1\n" : old.substr(rest)));
}

std::string Release::record() const {
  std::string lines = fmt::format("{}\n", version_);
  for (auto& [path, package] : packages_) lines += fmt::format("{} {} {}\n", package.version, package.content, path);
  return lines;
}

// The path stands last in its line and is read up to the line break, so it may have spaces inside.
// The root stays empty: the result only serves to compare with.
Release Release::fromRecord(const std::string& record) {
  Release release;
  std::istringstream lines(record);
  lines >> release.version_;
  Package package;
  for (std::string path; std::getline(lines >> package.version >> package.content >> std::ws, path);) {
    release.packages_[path] = package;
  }
  return release;
}

// With all that they need in turn.
std::set<std::string> Release::foreground() const {
  const std::string file = root_ + "/" + ResourceCommon::BUNDLE_MANIFEST + ".ab";
  // Without a manifest file only the packages that match by themselves are found.
  AssetPackage* opened = fs::exists(file) ? the<Assets>().open(file, readFile(file)) : nullptr;
  const auto* manifest = opened ? dynamic_cast<PackageManifest*>(opened->load(opened->name)) : nullptr;
  std::vector<std::string> found;
  for (auto& [path, package] : packages_) {
    if (isForeground(path)) found.push_back(path);
  }
  std::set<std::string> all(found.begin(), found.end());
  while (!found.empty()) {
    const std::string package = found.back();
    found.pop_back();
    for (const std::string& need : needsIn(manifest, package)) {
      // Only a package that is new to the set is followed further, so the loop ends even when two
      // packages need each other.
      if (all.insert(need).second) found.push_back(need);
    }
  }
  // The manifest was loaded from this package, so it is closed only after the last look into it.
  if (opened) opened->closeWithAssets();
  return all;
}

// A line reads like "lua/a.ab,5,1200,2,1": path, version, size in bytes, 2 for the foreground or 1
// for the rest, and a fixed 1.
std::string Release::list() const {
  const std::set<std::string> early = foreground();
  std::string lines;
  for (auto& [path, package] : packages_) {
    lines += fmt::format("{},{},{},{},1\n", path, package.version, fs::file_size(root_ + "/" + path),
                         early.contains(path) ? 2 : 1);
  }
  return gzip(lines);
}

}  // namespace client
