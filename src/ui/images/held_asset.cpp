#include "ui/images/held_asset.h"

namespace client {

Asset* HeldAsset::LoadSync(const std::string& path, ResourceType type) {
  Asset* asset = ResourceManager::Instance().LoadSync(path, type);
  if (asset) take(path, type);
  return asset;
}

void HeldAsset::take(const std::string& path, ResourceType type) {
  giveBack();
  manager_ = &ResourceManager::Instance();
  path_ = path;
  type_ = type;
}

void HeldAsset::giveBack() {
  if (manager_) manager_->Unload(path_, type_);
  manager_ = nullptr;
}

}  // namespace client
