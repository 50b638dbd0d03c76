#pragma once
#include <string>

#include "engine/objects/services.h"
#include "engine/space/box_collider.h"
#include "engine/ui/texts/label.h"
#include "engine/values/nil_until_set.h"
#include "ui/buttons/button_group.h"
#include "ui/buttons/click_relay.h"
#include "ui/buttons/pressed_sprite.h"
#include "ui/images/sprite_presets.h"
#include "ui/skin/my_ui_settings.h"

namespace client {

// The head of a tab. It builds itself before its first frame; later changes show with the next one.
class TabButton : public Selectable {
 public:
  // ---- what it is built with

  std::string styleName = "TabButton";
  Ref<Atlas> atlas = the<MyUISettings>().commonAtlas;
  int labelOffset = -2;
  int w = 1, h = 1;

  Callback<void(Node*)> onClick;
  bool isClickSound = true;

  // ---- changes that the next frame shows

  void setText(std::string txt) { text_ = std::move(txt), isChange_ = true; }
  const NilUntilSet<std::string>& getText() const { return text_; }
  void setSize(int w, int h) { this->w = w, this->h = h, isChange_ = true; }
  void setColloderZ(float z) { colliderZ_ = z, isChange_ = true; }
  bool enable() const { return enable_; }
  void setEnable(bool enable);
  void SetButtonGray(bool isGray) { wantedGray_ = isGray; }

  // ---- changes that show at once

  void setLocation(int x, int y, int z, int labelY);
  void setDepth(int d);
  int depth() const { return depth_; }
  bool Selected() const { return selected_; }
  void setSelected(bool selected) override;
  bool isGray() const { return isGray_; }
  void setGray(bool isGray);
  void SetBtnGray(bool isGray);  // in the shader's gray, as all other widgets; `setGray` only darkens the button
  void setLabelOutline(bool on);

  Label* label() const { return label_.get(); }
  Sprite* background() const { return bg_.get(); }

  void onFrame() override;

 private:
  void build() override;
  void createLabel();
  void wear(const char* skin);
  void setSelect();
  void labelChange();
  void onChange(Node* clicked);

  Ref<UISlicedSprite> bg_;
  Ref<Label> label_;
  Ref<BoxCollider> collider_;
  Ref<ImageButtonTest> swapper_;
  ClickRelay clicks_;

  NilUntilSet<std::string> text_;
  float colliderZ_ = 0;
  int depth_ = 0;
  bool isChange_ = false;
  bool enable_ = true, selected_ = false, isGray_ = false;
  std::optional<bool> wantedGray_;
};
void describe(Class<TabButton> c);

}  // namespace client
