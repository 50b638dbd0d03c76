/*
 * Shows a sprite from an atlas that is named by a url and loaded on demand. Setting a url or
 * starting leads to `LoadUrl`, which holds the atlas, picks the sprite and may size it. `Unload`
 * gives the atlas back.
 */
#include "ui/widgets/ui_atlas_simple_bg.h"

#include <stdexcept>

#include "ui/skin/my_ui_settings.h"

namespace client {

void UIAtlasSimpleBg::onStart() {
  if (!isScale_) node().setScale({1, 1, 1});
  LoadUrl();
}

void UIAtlasSimpleBg::setUrl(const std::string& url) {
  if (url == url_) return;
  url_ = url;
  if (url.find("iconantlas") != url.npos) throw std::invalid_argument("内部图集请使用 UICreate.createUISprite");
  LoadUrl();
}

void UIAtlasSimpleBg::LoadUrl() {
  if (url_.empty()) return;
  node().setActive(true);
  const size_t mark = url_.rfind('?');
  // For "a/b?icon" the path is "a/b" and the sprite "icon". Without a mark `rfind` gives `npos`,
  // and the whole url is the path.
  const std::string path = url_.substr(0, mark);
  if (mark != url_.npos) setSpriteName(url_.substr(mark + 1));
  if (!held_.isHeld(path)) {
    auto* loaded = dynamic_cast<Atlas*>(held_.LoadSync(path, ResourceType::Atlas));
    if (!loaded) return;
    setAtlas(loaded);
  }
  if (sprite() && sprite()->hasBorder()) type = Type::sliced;
  if (isMakePixelPerfect_) takePictureSize();
  compleBaCK();
}

void UIAtlasSimpleBg::Unload() {
  node().setActive(false);
  // Forgetting the url lets `setUrl` load the same one again.
  url_.clear();
  held_.giveBack();
}

void UIAtlasSimpleBg::Clean() {
  Unload();
  setAtlas(nullptr);
  setSpriteName("");
  node().destroy();
}

void UIAtlasSimpleBg::setUIAtlas(Atlas* atlas, const std::string& spriteName) {
  setAtlas(atlas ? atlas : the<MyUISettings>().atlas.get());
  setSpriteName(spriteName);
}

void UIAtlasSimpleBg::setSize(int w, int h) {
  // The size 1 by 1 stands for the picture's own size.
  if (w == 1 && h == 1) return MakePixelPerfect();
  // Otherwise the next `LoadUrl` would overwrite the given size.
  isMakePixelPerfect_ = false;
  Sprite::setSize(w, h);
}

void UIAtlasSimpleBg::MakePixelPerfect() {
  isMakePixelPerfect_ = true;
  takePictureSize();
}

void UIAtlasSimpleBg::SetLocScale(float x, float y, float z) {
  isScale_ = true;
  node().setScale({x, y, z});
}

}  // namespace client
