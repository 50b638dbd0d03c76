#include "packing/package_store.h"

#include "engine/values/json.h"
#include "packing/package_writer.h"

namespace client {
namespace {
const std::string suffix = ".ab";
}

void PackageStore::add(const std::string& package, const std::vector<PackedFile>& files,
                       std::vector<std::string> needs) {
  writePackage(root_ + "/" + package + suffix, files);
  needs_[package] = std::move(needs);
}

void PackageStore::writeManifest() const {
  auto manifest = Json::map();
  for (auto& [package, needs] : needs_) {
    if (needs.empty()) continue;
    auto all = Json::list();
    for (auto& need : needs) all.add(need + suffix);
    manifest.set(package + suffix, all);
  }
  writePackage(root_ + "/manifest/bundlemanifest" + suffix, {{"bundlemanifest.manifest", manifest.toJson()}});
}

}  // namespace client
