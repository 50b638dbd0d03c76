#pragma once
#include <glm/vec4.hpp>
#include <memory>
#include <string>

#include "engine/scenes/node.h"
#include "engine/scenes/self_built.h"
#include "engine/space/box_collider.h"
#include "engine/ui/widgets/texture_picture.h"
#include "resources/asset_handle.h"

namespace client {

class LoadParam;
class LoadRequest;

// Shows a texture by its path. It builds itself before its first frame.
class Image : public SelfBuilt {
 public:
  std::string name = "image";  // for its node
  Callback<void(Node*)> onClick;
  Callback<void(Node*, bool)> onPress;
  Color pressedColor{0.73f, 0.73f, 0.73f, 1};
  bool enable = true;  // whether it gets darker while it is pressed
  int w = 1, h = 1;    // 0: as the picture

  const std::string& Url() const { return url_; }
  void setUrl(const std::string& url);
  void setSize(int w, int h) { this->w = w, this->h = h, isChange_ = true; }
  void setLocation(float x, float y, float z) { node().setPosition({x, y, z}); }
  void setDepth(int d);
  int depth() const { return depth_; }
  void setPivot(Pivot p);
  void SetAdvancedType(Picture::Type type, glm::vec4 border, Picture::Flip fillDir);
  void setGray(bool show);
  void setEnable(bool isEnable);         // false: it is gray and ignores touches
  void addRemoveListener(bool listens);  // false: drops all handlers of clicks

  Texture* MainTexture() const { return texture_ ? texture_->texture() : nullptr; }
  TexturePicture* texture() const { return texture_.get(); }

  // For code that loads the picture of this address in the background. What comes for an earlier address is ignored.
  Callback<void(Node*)> onLoadComplete;  // also after a load that failed
  void CompleteCallBack(const std::shared_ptr<LoadParam>& result);
  void LoadImageError(const LoadRequest& request);

  void Unload();
  void dispose();  // ends its node, too

  void onFrame() override;
  void onDestroy() override { held_.drop(); }

 private:
  void build() override;
  void LoadUrl();
  void changeSize();
  void fitCollider();
  void OnPress(Node* pressed, bool down);

  Ref<TexturePicture> texture_;
  Ref<BoxCollider> boxCollider_;
  AssetHandle<Texture> held_;

  std::string url_;
  int depth_ = 0;
  Pivot pivot_ = Pivot::center;
  Picture::Type type_ = Picture::Type::simple;
  glm::vec4 border_{0};
  Picture::Flip fillDir_ = Picture::Flip::none;
  bool isChange_ = false, isGray_ = false, isEnable_ = true;
};
void describe(Class<Image> c);

}  // namespace client
