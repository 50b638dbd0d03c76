#pragma once
#include <string>

#include "engine/scenes/node.h"
#include "engine/ui/widgets/sprite.h"
#include "resources/asset_handle.h"
#include "ui/skin/gray_tint.h"

namespace client {

// A sprite that loads its atlas by itself. Its address is that of the atlas, "?" and the sprite's name.
class UIAtlasSimpleBg : public Sprite {
 public:
  Callback<void()> compleBaCK;  // called after each load

  const std::string& Url() const { return url_; }
  void setUrl(const std::string& url);                           // throws for an atlas that all widgets share
  void setUIAtlas(Atlas* atlas, const std::string& spriteName);  // without an atlas: from the first common one
  void setSize(int w, int h);                                    // 1 × 1: the picture's size
  void MakePixelPerfect();
  void SetLocScale(float x, float y, float z);
  void setLocation(float x, float y, float z) { node().setPosition({x, y, z}); }
  void setGray(bool show) { setColor(show ? grayTint : white); }

  // For code that loads the atlas in the background: the sprite takes over the reference to it.
  void CompleteCallBack(const std::string& path, Asset* loaded);

  void Unload();
  void Clean();  // ends its node, too

  void onStart() override;
  void onDestroy() override { held_.drop(); }

 private:
  std::string atlasPath() const { return url_.substr(0, url_.rfind('?')); }
  bool storeUrl(const std::string& url);  // false when it has not changed
  void LoadUrl();
  void show(Atlas& loaded);

  std::string url_;
  AssetHandle<Atlas> held_;
  bool isMakePixelPerfect_ = false;
  glm::ivec2 size_{0};    // as last given
  bool isScale_ = false;  // whether `SetLocScale` has given it a scale to keep
  glm::vec3 scale_{0};

  friend void describe(Class<UIAtlasSimpleBg> c);
};
void describe(Class<UIAtlasSimpleBg> c);

}  // namespace client
