#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/shader.h"
#include "engine/packages/package_manifest.h"
#include "engine/texts/string_map.h"
#include "resources/packages/asset_node.h"
#include "resources/packages/asset_node_loader.h"

namespace client {

// Loads and gives back the assets of packages, with all other packages that they need. A package is named by its path
// below the resource root, in lower case, with or without its suffix.
//
// Callbacks may do anything here, also end all packages while one of theirs is answered.
class ResourceManagerAB {
 public:
  static constexpr size_t deepestNeeds = 100, mostNeeds = 10'000;  // of one package: in turn, and in all

  using Callback = decltype(AssetRequest::callback);
  using Errorback = decltype(AssetRequest::errorback);

  ResourceManagerAB() { readManifest(); }

  // Exactly one of the two callbacks is called, in a later frame. Whoever got an asset holds the package until it is
  // given back.
  void Load(const std::string& path, ResourceType type, Callback callback, Errorback errorback);
  Asset* LoadSync(const std::string& path, ResourceType type);  // null when it can't be loaded; then nobody holds it
  Shader* LoadShader(const std::string& name);

  // How long the package stays when this was its last holder: its configured life (0), not at all (-1), or so many
  // milliseconds.
  void Unload(const std::string& path, int32_t time);
  void Reopen(const std::string& path);  // the next caller gets a new copy, also of a package that always stays
  void UnloadUnusedAssets();             // releases at once the packages that only wait for the end of their life

  void Update();  // once a frame
  // Ends all packages. Their assets stay with those who show them; whoever still waits for one is not called.
  void Destroy();
  std::vector<std::pair<std::string, Errorback>> waiting() const;  // who does, with the path that a callback gets

  AssetNode* find(const std::string& path) const;                       // null when that package is not in use
  const std::vector<std::string>& needsOf(const std::string& package);  // as the manifest says; all with the suffix
  const auto& nodes() const { return nodes_; }

 private:
  static constexpr float countDownSeconds = 0.2f;

  AssetNode& nodeFor(std::string path, ResourceType type);
  void findNeeds(AssetNode& node);
  void readManifest();
  void followStores();
  void forgetLoaded();
  AssetNode& request(const std::string& path, ResourceType type);
  void answer(const Ref<AssetNode>& node);

  void giveBack(AssetNode& node, int32_t time);
  void letGo(AssetNode& node);
  void takeBack(AssetNode& node);
  void release(AssetNode& node);
  template <class IsOver>
  void releaseListed(IsOver&& isOver);
  void countDown();

  StringMap<std::unique_ptr<AssetNode>> nodes_;
  AssetNodeLoader loader_;
  std::vector<AssetNode*> releaseList_;
  float untilCountDown_ = countDownSeconds;
  Ref<PackageManifest> manifest_;
  bool storesKnown_;  // whether `InlayFiles` was filled in when the manifest was read
  Ref<AssetPackage> shaders_;
  bool shadersMissing_ = false;
  struct {
    size_t depth = 0, packages = 0;
    bool told = false;
  } search_;  // for the needs of the package that was asked for
};

}  // namespace client
