#pragma once
#include <string>

#include "engine/space/box_collider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/sprite.h"
#include "engine/values/nil_until_set.h"
#include "ui/buttons/button_group.h"
#include "ui/buttons/click_relay.h"

namespace client {

// A box to tick, with a text beside it. It builds itself before its first frame; later changes show with the next one.
class CheckBox : public Selectable {
 public:
  // ---- what it is built with

  std::string styleName = "CheckBox";
  int fontSize = 0;  // 0 stands for 20
  bool isLabelLeft = false;
  Callbacks<> onStateChange;
  Callbacks<Node*> onClick;
  Callback<void()> callBack;  // called when it has been built

  Callback<void(CheckBox*, bool)> onSelect;  // after each click

  // ---- changes that the next frame shows

  void setText(std::string txt) { text_ = std::move(txt), changed_.text = true; }
  const NilUntilSet<std::string>& getText() const { return text_; }
  void setLabelColor(Color color) { labelColor_ = color, changed_.text = true; }
  void setLabelEffect(Label::Effect effect) { labelEffect_ = effect, changed_.effect = true; }
  void setLabelEffectColor(Color color) { effectColor_ = color, changed_.effectColor = true; }
  void setBgSize(int size);
  void setFgScale(float scale);
  void setLabelPS(float x, float y) { labelPlace_ = {x, y}, changed_.labelPlace = true; }

  // ---- changes that show at once

  bool Selected() const { return toggle_ && toggle_->value(); }
  void setSelected(bool selected) override;
  void setDepth(int d);
  int depth() const { return depth_; }
  void setLocation(int x, int y, int z) { node().setPosition({x, y, z}); }
  void SetGray(bool isGray);
  bool isGray() const { return isGray_; }
  void SetTextSize(int w, int h);

  Label* label() const { return label_.get(); }

  void onFrame() override;

 private:
  void build() override;
  void createPictures();
  void createLabel();
  void onChange(Node* clicked);
  void SetLabelColor();
  void fitCollider(glm::vec2 size) { collider_->size = {size * 1.5f, 1}; }

  Ref<Sprite> bg_, fg_;
  Ref<Label> label_;
  Ref<BoxCollider> collider_;
  Ref<Toggle> toggle_;
  ClickRelay clicks_;

  NilUntilSet<std::string> text_;
  Color labelColor_ = Color::ofBytes(66, 87, 104);
  Label::Effect labelEffect_ = Label::Effect::shadow;
  Color effectColor_ = white;
  int bgSize_ = 0;
  float fgScale_ = 0;
  glm::vec2 labelPlace_{0};
  glm::ivec2 textSize_{0};
  int depth_ = 3;
  bool selected_ = false;  // the toggle begins with this value, and has its own from then on
  bool isGray_ = false;
  struct {
    bool text, effect, effectColor, bgSize, fgScale, labelPlace;
  } changed_{};
  friend void describe(Class<CheckBox> c);
};

}  // namespace client
