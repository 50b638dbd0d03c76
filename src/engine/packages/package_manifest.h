#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/texts/string_map.h"

namespace engine {

// Says which packages have to be open before another one is.
class PackageManifest : public Asset {
 public:
  void set(std::string package, std::vector<std::string> needs) { needs_[std::move(package)] = std::move(needs); }
  const std::vector<std::string>& needsOf(std::string_view package) const {
    static const std::vector<std::string> nothing;
    auto found = needs_.find(package);
    return found == needs_.end() ? nothing : found->second;
  }

 private:
  StringMap<std::vector<std::string>> needs_;
};

}  // namespace engine
