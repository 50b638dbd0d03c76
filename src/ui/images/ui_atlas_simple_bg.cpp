#include "ui/images/ui_atlas_simple_bg.h"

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
  if (mark != url_.npos) setSpriteName(url_.substr(mark + 1));
  auto* held = held_.isHeld(atlasPath()) ? atlas() : held_.LoadSync(atlasPath(), ResourceType::Atlas);
  if (auto* loaded = dynamic_cast<Atlas*>(held)) show(*loaded);
}

void UIAtlasSimpleBg::CompleteCallBack(const std::string& path, Asset* loaded) {
  auto* arrived = dynamic_cast<Atlas*>(loaded);
  if (!arrived || url_.empty() || path != ResourceManager::GetAssetPathByType(atlasPath(), ResourceType::Atlas)) {
    return ResourceManager::Instance().Unload(path);  // its address has changed meanwhile
  }
  held_.take(atlasPath(), ResourceType::Atlas);
  show(*arrived);
}

void UIAtlasSimpleBg::show(Atlas& loaded) {
  setAtlas(&loaded);
  if (sprite() && sprite()->hasBorder()) type = Type::sliced;
  if (isMakePixelPerfect_) takePictureSize();
  compleBaCK();
}

void UIAtlasSimpleBg::Unload() {
  node().setActive(false);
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
  if (w == 1 && h == 1) return MakePixelPerfect();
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
