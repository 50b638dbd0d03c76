#pragma once
#include <vector>

#include "resources/packages/asset_node.h"

namespace client {

// Opens the files of packages, each after all that it needs, and closes them as soon as nobody needs them open.
class AssetNodeLoader {
 public:
  static constexpr size_t MAX_PROCESSING = 10;  // files that are being opened at the same time

  void load(AssetNode& node);     // in the background
  void loadNow(AssetNode& node);  // also finishes an opening that is under way
  void close(AssetNode& node);    // for good
  void closeIfUnneeded(AssetNode& node);

  void takeOpened();
  void openNext();

  std::vector<Ref<AssetNode>> ended;  // nodes that have loaded or failed since somebody last looked

 private:
  bool openNow(AssetNode& node);
  void opened(AssetNode& node, AssetPackage* package);
  void failed(AssetNode& node);
  void freeNeeds(AssetNode& node);

  std::vector<AssetNode*> waiting_, opening_;
};

}  // namespace client
