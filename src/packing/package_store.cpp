/*
 * Writes packages below a root folder and remembers what each needs. `needs_` then decides what
 * the manifest lists and which package files stay, so all packages must be added before
 * `writeManifest` and `removeOthers`.
 */
#include "packing/package_store.h"

#include <filesystem>

#include "engine/values/json.h"
#include "packing/package_writer.h"

namespace client {
namespace {
const std::string suffix = ".ab", manifestPackage = "manifest/bundlemanifest";
}

void PackageStore::add(const std::string& package, const std::vector<PackedFile>& files,
                       std::vector<std::string> needs) {
  writePackage(root_ + "/" + package + suffix, files);
  needs_[package] = std::move(needs);
}

void PackageStore::writeManifest() const {
  auto manifest = Json::map();
  for (auto& [package, needs] : needs_) {
    // A package without needs is in the folder but not in the manifest.
    if (needs.empty()) continue;
    auto all = Json::list();
    for (auto& need : needs) all.add(need + suffix);
    manifest.set(package + suffix, all);
  }
  writePackage(root_ + "/" + manifestPackage + suffix, {{"bundlemanifest.manifest", manifest.toJson()}});
}

void PackageStore::removeOthers() const {
  std::vector<std::filesystem::path> others;
  for (auto& entry : std::filesystem::recursive_directory_iterator(root_)) {
    std::string package = entry.path().lexically_relative(root_).replace_extension().generic_string();
    // The manifest's own package is never in `needs_`, so it is spared by name.
    bool isOurs = needs_.contains(package) || package == manifestPackage;
    // Only collected here, as removing files during the walk could disturb the iterator.
    if (entry.path().extension() == suffix && !isOurs) others.push_back(entry.path());
  }
  for (auto& file : others) std::filesystem::remove(file);
}

}  // namespace client
