#pragma once
#include <string>

#include "resources/resource_manager.h"

namespace client {

// The one asset that a widget holds, given back once: when another takes its place or the widget ends.
class HeldAsset {
 public:
  // None when it can't be loaded; then the one before stays.
  Asset* LoadSync(const std::string& path, ResourceType type);
  void take(const std::string& path, ResourceType type);  // one that has been loaded for us
  void giveBack();
  bool isHeld(const std::string& path) const { return manager_ && path == path_; }

 private:
  Ref<ResourceManager> manager_;  // another one knows nothing of what this one loaded
  std::string path_;
  ResourceType type_{};
};

}  // namespace client
