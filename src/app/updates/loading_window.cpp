#include "app/updates/loading_window.h"

#include "engine/ui/controls/progress_bar.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/texture_picture.h"
#include "resources/packages/resource_manager_ab.h"
#include "ui/top_window.h"

namespace client {
namespace {

template <class T>
T* partNamed(const Node& window, const char* name) {
  for (T* part : window.getBelow<T>(true)) {
    if (part->node().name == name) return part;
  }
  return nullptr;
}

}  // namespace

LoadingWindow::LoadingWindow(ResourceManagerAB& resManager)
    : rootObj_(&makeTopWindow(resManager, "ui/prefab/loadingwindow", 0)),
      mLoadSlider_(partNamed<ProgressBar>(*rootObj_, "LoadSlider")),
      mBottomLabel_(partNamed<Label>(*rootObj_, "bottomLabel")) {
  auto* picture = partNamed<TexturePicture>(*rootObj_, "Texture");
  Asset* background = resManager.LoadSync("artresources/textures/loading/ui_load_bg_1", ResourceType::Texture);
  if (picture) picture->setTexture(dynamic_cast<Texture*>(background));
}

LoadingWindow::~LoadingWindow() {
  if (rootObj_) rootObj_->destroy();
}

void LoadingWindow::SetProgress(const std::string& text, float progress) {
  if (mBottomLabel_) mBottomLabel_->setText(text);
  if (mLoadSlider_) mLoadSlider_->setValue(progress);
}

}  // namespace client
