#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "engine/space/box_collider.h"
#include "engine/ui/texts/label.h"
#include "engine/values/nil_until_set.h"
#include "ui/buttons/button_group.h"
#include "ui/buttons/click_relay.h"
#include "ui/buttons/held_button.h"
#include "ui/buttons/pressed_sprite.h"
#include "ui/images/sprite_presets.h"

namespace client {

// A button that builds itself before its first frame from what has been set until then. Later changes show on the next
// fixed step, all at once.
class Button : public Selectable {
 public:
  // ---- what it is built with

  std::string styleName = "Button";
  std::string bgStyleSpriteName = "upSkin";  // the skin that it shows at rest
  Ref<Atlas> atlas;                          // searched for the skins' sprites before the common atlases
  Color labelColor = black;
  Label::Effect labelEffect = Label::Effect::none;
  Color effectColor = black;
  float labelX = 0, labelY = 0, labelZ = 0;
  int labelSpaceX = 0, labelSpaceY = 0;
  int spaceY = 0;  // templates store it, but labelSpaceY overrules it

  Callback<void(Node*)> onClick;
  bool isOnClick = false;  // whether `onClick` is called when the finger lifts, not when it comes down
  bool isCanContinueClick = false;
  bool isClickSound = true;
  bool isHideBg = false;
  int width = 1, height = 1;
  NilUntilSet<std::string> text;

  // ---- changes that the next step shows

  void setText(std::string txt) { text = std::move(txt), isChange_ = true; }
  void setSize(int w, int h) { width = w, height = h, isChange_ = true; }
  int FontSize() const { return fontSize_; }
  void setFontSize(int size) { fontSize_ = size, isChange_ = true; }
  void setColloderZ(float z) { colliderZ_ = z, isChange_ = true; }
  bool enable() const { return enable_; }
  void setEnable(bool enable);
  bool forceDisabledSkin() const { return forceDisabledSkin_; }  // looks disabled but can be clicked
  void setForceDisabledSkin(bool force);

  // ---- changes that show at once

  void setLocation(int x, int y, int z) { node().setPosition({x, y, z}); }
  int depth() const { return depth_; }
  void setDepth(int d);
  bool Selected() const { return selected_; }
  void setSelected(bool selected) override;
  bool isGray() const { return isGray_; }
  void SetBtnGray(bool isGray);
  void SetBgSelect(const std::string& name);
  void setNormalState();
  void SetBgActive();
  void changeLabelColor(Color color);
  void effectStyle(Label::Effect effect, Color color);
  void updateLabelX(float x);
  void updateLabelY(float y);
  void updateLabelZ(float z);
  void updatelabelSpaceX(int n) { labelSpaceX = n; }
  void updatelabelSpaceY(int n) { labelSpaceY = n; }
  void setColliderSize(int cw, int ch);
  void setLabelSize(int w, int h);
  void SetButtonColor(bool use);  // tints the button while the mouse is over it
  void ShowTips(bool show, float x, float y);
  void setEffect(bool isShow, bool isClockwise);  // a light that runs around the button
  void Clean();                                   // ends that light

  Sprite* GetBackground() const { return bg_.get(); }
  Label* label() const { return label_.get(); }

  void onFixedStep() override;
  void onDisable() override { held_.stop(); }

 private:
  void build() override;
  void createBackground();
  void createLabel();
  void setSelect();
  void show();  // text, skin, sizes and collider
  void wear(const char* shown, const char* normal, const char* hover, const char* pressed);
  void onPress(Node* pressed, bool down);
  void onChange(Node* clicked);

  Ref<UISlicedSprite> bg_;
  Ref<Label> label_;
  Ref<BoxCollider> collider_;
  Ref<ImageButtonTest> swapper_;
  Ref<Node> tips_;
  HeldButton held_;
  ClickRelay clicks_;

  int fontSize_ = 24;
  int depth_ = 0;
  float colliderZ_ = 0;
  glm::ivec2 colliderSize_{0}, labelSize_{0};  // 0: the button's size
  bool isChange_ = false;
  bool enable_ = true, forceDisabledSkin_ = false, selected_ = false, isGray_ = false;
  bool useButtonColor_ = false;

  friend void describe(Class<Button> c);
};
void describe(Class<Button> c);

}  // namespace client
