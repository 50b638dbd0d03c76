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

// An open file of assets. Each is made when it is first asked for. They are known by their file's name, with or without
// its suffix. Packages come from `Assets`, which owns them.
class AssetPackage : public Asset {
 public:
  AssetPackage(std::string path, std::vector<PackedFile> files);

  const std::string& path() const { return path_; }
  bool holdsScene() const;

  bool has(std::string_view assetName) const { return byName_.contains(assetName); }
  Asset* load(std::string_view assetName);                       // none when it is missing or damaged
  std::vector<Asset*> loadAll(std::string_view assetName = {});  // all, or all of this name, in the package's order
  const std::string* bytes(std::string_view assetName) const;    // of its file, without making an asset
  // An asset that came out of the same file when it was open before: no second one is made while that lives.
  void reuse(std::string_view assetName, Asset& earlier);
  Shader* shader(std::string_view shaderName);  // by its own name, not its file's; the last of that name

  // Other packages with assets that those in here refer to.
  std::vector<Ref<AssetPackage>> needs;
  // What a file in here refers to: an asset of this package by its name, or the main asset of one that it needs by that
  // package's path. None when there is no such asset of this class.
  template <class T>
  T* referred(std::string_view reference) {
    for (Asset* asset : candidates(reference)) {
      if (auto* wanted = dynamic_cast<T*>(asset)) return wanted;
    }
    logMissing(reference);
    return nullptr;
  }

  // Both end the package. Either its assets stay for as long as somebody refers to them, or they end with it.
  void close();
  void closeWithAssets();

 private:
  friend class Assets;
  struct Entry {
    PackedFile file;
    std::unique_ptr<Asset> asset;
    Ref<Asset> earlier = {};
    bool beingMade = false;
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
