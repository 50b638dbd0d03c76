#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/packages/packed_file.h"
#include "engine/texts/string_map.h"

namespace engine {

class Shader;

// An open package. Each of its assets is made when it is first asked for, by the name of its file, with or without the
// suffix. Packages come from `Assets`, which owns them.
class AssetPackage : public Asset {
 public:
  AssetPackage(std::string path, std::vector<PackedFile> files);

  const std::string& path() const { return path_; }
  bool holdsScene() const;

  bool has(std::string_view assetName) const { return byName_.contains(assetName); }
  Asset* load(std::string_view assetName);                       // null when it is missing or damaged
  std::vector<Asset*> loadAll(std::string_view assetName = {});  // all, or all of this name, in the package's order
  const std::string* bytes(std::string_view assetName) const;  // what the asset's file holds, without making the asset
  // Gives back an asset that was made from this file when the package was open before. While that asset lives, no
  // second one is made.
  void reuse(std::string_view assetName, Asset& earlier);
  Shader* shader(std::string_view shaderName);  // by the shader's own name, not its file's; the last one of that name

  // Other packages with assets that those in here refer to.
  std::vector<Ref<AssetPackage>> needs;
  // The asset that a file of this package refers to: by name for an asset of the same package, by the package's path
  // for the main asset of a package that this one needs. Null when there is no such asset of this class.
  template <class T>
  T* referred(std::string_view reference) {
    for (Asset* asset : candidates(reference)) {
      if (auto* wanted = dynamic_cast<T*>(asset)) return wanted;
    }
    logMissing(reference);
    return nullptr;
  }

  // Both end the package. After `close` its assets stay for as long as somebody refers to them, after `closeWithAssets`
  // they end too.
  void close();
  void closeWithAssets();

 private:
  friend class Assets;
  struct Entry {
    PackedFile file;
    std::unique_ptr<Asset> asset;
    Ref<Asset> earlier = {};
    bool beingMade = false;
    bool isDamaged = false;
  };
  Asset* load(Entry& entry);
  std::vector<Asset*> candidates(std::string_view reference);
  void logMissing(std::string_view reference) const;

  std::string path_;
  std::vector<Entry> entries_;
  StringMap<size_t> byName_;
  std::optional<StringMap<size_t>> shaders_;  // made at the first search
};

void describe(Class<AssetPackage> c);

}  // namespace engine
