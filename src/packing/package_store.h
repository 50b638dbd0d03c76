#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/packages/packed_file.h"

namespace client {

// A folder of asset packages with the manifest that says which others each of them needs.
class PackageStore {
 public:
  explicit PackageStore(std::string root) : root_(std::move(root)) {}

  // Paths stand without the suffix of packages.
  void add(const std::string& package, const std::vector<PackedFile>& files, std::vector<std::string> needs = {});
  void writeManifest() const;
  void removeOthers() const;  // the packages in the folder that were not added

 private:
  std::string root_;
  std::map<std::string, std::vector<std::string>> needs_;
};

}  // namespace client
