#pragma once
#include <cstdint>
#include <string>

#include "core/environment/resource_type.h"
#include "engine/texts/string_map.h"

namespace engine {
class Json;
}

namespace client {

// How long asset packages stay loaded when nobody needs them any more, as the game's tables say.
class AssetLife {
 public:
  // A list of packages that always stay; milliseconds by package; milliseconds by type. Packages stand without suffix.
  void SetAssetLife(const Json& hold, const Json& packages, const Json& types);

  // The life of a package, given with its suffix, in milliseconds; -1 for a package that always stays.
  int32_t GetAssetLife(const std::string& package, ResourceType type) const;

 private:
  StringSet held_;
  StringMap<int32_t> byPackage_, byType_;
};

}  // namespace client
