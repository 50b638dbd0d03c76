#include "resources/packages/asset_node_loader.h"

#include <algorithm>
#include <utility>

#include "core/environment/resource_common.h"
#include "engine/device/client_files.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "resources/packages/missing_packages.h"
#include "resources/updates/stored_files.h"

namespace client {
namespace {

using File = AssetNode::File;

// Their packages are closed as soon as the asset has been taken out: memory holds the assets, not the files.
bool isClosedEarly(ResourceType type) {
  switch (type) {
    case ResourceType::Texture:
    case ResourceType::Audio:
    case ResourceType::Model:
    case ResourceType::UI:
    case ResourceType::FX:
    case ResourceType::Font:
    case ResourceType::Custom_Prefab:
    case ResourceType::Combina_Pack:
    case ResourceType::WeakAsset:
      return true;
    default:
      return false;
  }
}

const std::string& chooseFile(AssetNode& node) {
  return node.source = the<ResourceCommon>().GetAssetBundlePath(node.path);
}

}  // namespace

void AssetNodeLoader::load(AssetNode& node) {
  if (node.file != File::closed) return;
  for (AssetNode* need : node.needs) {
    ++need->openFor;
    load(*need);
  }
  node.file = File::waiting;
  waiting_.push_back(&node);
}

void AssetNodeLoader::loadNow(AssetNode& node) {
  load(node);
  openNow(node);
}

bool AssetNodeLoader::openNow(AssetNode& node) {
  if (node.file == File::open) return true;
  for (AssetNode* need : node.needs) {
    if (!openNow(*need)) return false;
  }
  auto opening = std::move(node.opening);
  AssetPackage* package = opening ? opening->finish() : the<Assets>().open(chooseFile(node));
  opened(node, package);
  return package;
}

void AssetNodeLoader::takeOpened() {
  std::vector<AssetNode*> done;
  std::copy_if(opening_.begin(), opening_.end(), std::back_inserter(done),
               [](auto* node) { return node->opening->done(); });
  for (AssetNode* node : done) {
    // One that failed may have made others unneeded.
    if (auto opening = std::move(node->opening)) opened(*node, opening->finish());
  }
}

void AssetNodeLoader::openNext() {
  auto isOpen = [](const AssetNode* node) { return node->file == File::open; };
  for (size_t i = 0; i < waiting_.size() && opening_.size() < MAX_PROCESSING;) {
    AssetNode* node = waiting_[i];
    if (!std::all_of(node->needs.begin(), node->needs.end(), isOpen)) {
      ++i;
      continue;
    }
    waiting_.erase(waiting_.begin() + i);
    opening_.push_back(node);
    node->file = File::opening;
    node->opening = std::make_unique<OpeningPackage>(chooseFile(*node));
  }
}

void AssetNodeLoader::opened(AssetNode& node, AssetPackage* package) {
  std::erase(node.file == File::waiting ? waiting_ : opening_, &node);
  if (!package) {
    // What another package needs is named by the game.
    if (ClientFiles().exists(node.source) || !node.neededBy.empty()) {
      logError("AssetNode::OnAssetBundleLoaded 资源加载失败 => {}", node.path);
    } else {
      the<MissingPackages>().add(node.path);
    }
    StoredFiles::failedToOpen(node.path, node.source);
    return failed(node);
  }
  node.file = File::open;
  node.package = package;
  if (node.mainAsset) package->reuse(node.name(), *node.mainAsset);  // open again, for a newcomer that needs it
  for (AssetNode* need : node.needs) package->needs.push_back(need->package);
  if (!node.loaded) {
    node.loaded = true;
    node.held = node.duration == -1;
    if (node.type != ResourceType::ABRef) node.asset();
    ended.push_back(&node);
  }
  closeIfUnneeded(node);
}

// Packages that wait for this one have failed, too.
void AssetNodeLoader::failed(AssetNode& node) {
  node.file = File::closed;
  if (!node.loaded) ended.push_back(&node);
  for (AssetNode* other : node.neededBy) {
    if (other->file != File::waiting) continue;
    std::erase(waiting_, other);
    failed(*other);
  }
  freeNeeds(node);
}

void AssetNodeLoader::close(AssetNode& node) {
  if (node.file == File::closed) return;
  if (node.file == File::waiting) std::erase(waiting_, &node);
  if (node.file == File::opening) std::erase(opening_, &node);
  node.opening = nullptr;
  // Nodes that were made from a scene still show its assets.
  if (node.package) node.package->holdsScene() ? node.package->close() : node.package->closeWithAssets();
  node.file = File::closed;
  freeNeeds(node);
}

// The packages that this one needed open may close now.
void AssetNodeLoader::freeNeeds(AssetNode& node) {
  for (AssetNode* need : node.needs) {
    --need->openFor;
    closeIfUnneeded(*need);
  }
}

void AssetNodeLoader::closeIfUnneeded(AssetNode& node) {
  if (node.openFor > 0) return;
  if (node.file == File::open) {
    if (!isClosedEarly(node.type) || !node.mainAsset) return;
    node.package->close();  // its asset stays
  } else if (node.requests > 0 && !node.loaded) {
    return;
  }
  close(node);
}

}  // namespace client
