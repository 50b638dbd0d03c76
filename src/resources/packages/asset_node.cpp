#include "resources/packages/asset_node.h"

#include <filesystem>

namespace client {

std::string AssetNode::name() const { return std::filesystem::path(path).stem().string(); }

bool AssetNode::isGivenWhole() const {
  return type == ResourceType::Lua || type == ResourceType::Shader || (package && package->holdsScene());
}

Asset* AssetNode::asset() {
  if (!loaded) return nullptr;
  if (isGivenWhole()) return package.get();
  if (!mainAsset && package) mainAsset = package->load(name());
  return mainAsset.get();
}

void AssetNode::forgetFile() {
  if (package) package->close();  // its assets stay with those who have them
  opening = nullptr;
  file = File::closed;
  openFor = 0;
  loaded = held = onReleaseList = false;
  mainAsset = nullptr;
  needs.clear();
  neededBy.clear();
  needsKnown = Known::none;
}

}  // namespace client
