#pragma once
#include <string>

#include "engine/scenes/node.h"

namespace engine {
class Label;
class ProgressBar;
}  // namespace engine

namespace client {

class ResourceManagerAB;

// The loading screen for when no scripts run yet that could show one.
class LoadingWindow {
 public:
  explicit LoadingWindow(ResourceManagerAB& resManager);
  ~LoadingWindow();
  void SetProgress(const std::string& text, float progress);  // from 0 to 1

 private:
  Ref<Node> rootObj_;
  Ref<ProgressBar> mLoadSlider_;
  Ref<Label> mBottomLabel_;
};

}  // namespace client
