#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "ui/buttons/button.h"
#include "ui/images/image.h"
#include "ui/windows/popup.h"

namespace client {

// A window with a title, a close button and a background, in front of a dark mask. The frame belongs to the panel, not
// to the window: the next window on that panel takes it over.
class Window : public Popup {
 public:
  enum class WinType { NoneBg, SpriteBg, ImageBg };
  WinType wintype = WinType::SpriteBg;

  void setSize(int w, int h);
  void refreshBg();
  void setBGStyle(const std::string& name);
  void SetImageBgStyle(const std::string& path);
  void setCloseBtnStyle(const std::string& name);
  void SetBgDepth(int depth);
  void SetBgActive(bool active);
  Node* GetBg() const;
  Button* getBtnClose() const { return btnClose_.get(); }
  void SetTitleLebel(const std::string& name);
  void SetTitleSpritePos();
  void SetPanelPoxZ(int z);
  void setCloseBtnDepth();

  void setParentDepth(int depth) override;

  void onStart() override;
  void onFrame() override;
  void onDestroy() override { clearFrame(); }

 protected:
  void onPlaced() override;
  void onLeft() override;
  virtual void OnStart() {}  // builds what lies on `content`
  virtual void OnUpdate() {}
  virtual void OnLaterStart();
  virtual void createChildren();
  virtual void changeSize();
  virtual void setLocation(float x, float y, float z);
  virtual void onClose(Node* clicked);

  Ref<Node> content;
  Ref<Node> imageContain;  // behind `content`

 private:
  void buildFrame();
  bool takeFrameOver();  // false when the panel has no frame that can still be used
  void bindFrame();      // its buttons close this window
  void createBackground();
  void clearFrame();  // leaves the frame ready for the next window on this panel

  Ref<Node> frameGo_, mask_;
  Ref<Panel> frameUIpanel_;
  Ref<Sprite> titleSprite_, bgdiSprite_, imageYu_;
  Ref<Label> titleLabel_;
  Ref<Button> btnClose_;
  Ref<UISlicedSprite> spriteBg_;
  Ref<Image> imageBg_;
  glm::vec2 bgPos_{0};
};

}  // namespace client
