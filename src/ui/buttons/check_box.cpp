#include "ui/buttons/check_box.h"

#include <utility>

#include "audio/sounds/audio_util.h"
#include "engine/classes/class.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/widgets/raised.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/skin/style.h"
#include "ui/ui_create.h"

namespace client {

// ---- how it is built

void CheckBox::build() {
  node().setScale({1, 1, 1});
  createPictures();
  if (the<MyUISettings>().HeitiFont) createLabel();
  collider_ = &node().add<BoxCollider>();
  fitCollider({bg_->width(), bg_->height()});

  toggle_ = &node().add<Toggle>();
  toggle_->checkMark = fg_;
  toggle_->setValue(selected_);
  toggle_->onChange += onStateChange;
  EventListener& listener = EventListener::of(node());
  node().moveBehindOthers(listener);  // whoever hears of a click finds the toggle changed
  listener.click += onClick;
  clicks_.listen(node(), [this](Node* clicked) { onChange(clicked); });

  SetGray(isGray_);
  SetTextSize(textSize_.x, textSize_.y);
  std::exchange(callBack, {})();
}

void CheckBox::createPictures() {
  auto& skins = the<Style>();
  auto make = [&](const char* name, const char* skin, int depth) {
    auto& sprite = node().addChild(name).add<Sprite>();
    sprite.setAtlas(the<MyUISettings>().commonAtlas.get());
    if (auto* picture = skins.spriteOf(styleName, skin)) sprite.setSpriteName(*picture);
    sprite.setDepth(depth);
    return &sprite;
  };
  bg_ = make("Background", "upSkin", depth_);
  bg_->type = Picture::Type::sliced;
  bg_->setSize(34, 34);
  fg_ = make("Checkmark", "selectedUpSkin", raised(depth_));
  fg_->takePictureSize();
}

void CheckBox::createLabel() {
  label_ = &UICreate::createLabel(node(), "", 0, 0, 100, 30, fontSize ? fontSize : 20);
  label_->node().name = "label";
  label_->setPivot(isLabelLeft ? Pivot::right : Pivot::left);
  label_->node().setPosition({isLabelLeft ? -20 : 20, -2, 0});
  label_->setColor(labelColor_);
  label_->setDepth(raised(depth_, 2));
}

// ---- what it shows

void CheckBox::onFrame() {
  auto changed = std::exchange(changed_, {});
  if (label_) {
    if (changed.text) {
      label_->setText(text_);
      label_->setColor(labelColor_);
      SetLabelColor();
    }
    if (changed.effect) label_->effect = labelEffect_;
    if (changed.effectColor) label_->effectColor = effectColor_;
    if (changed.labelPlace) label_->node().setPosition({labelPlace_, 0});
  }
  if (changed.bgSize) {
    bg_->setSize(bgSize_, bgSize_);
    fitCollider({bgSize_, bgSize_});
  }
  if (changed.fgScale) {
    glm::vec2 size = glm::vec2(fg_->width(), fg_->height()) * fgScale_;
    fg_->setSize(int(size.x), int(size.y));
    fitCollider(size);
  }
}

void CheckBox::setBgSize(int size) {
  if (size == 0) return;
  bgSize_ = size;
  changed_.bgSize = true;
}

void CheckBox::setFgScale(float scale) {
  if (scale == 0) return;
  fgScale_ = scale;
  changed_.fgScale = true;
}

void CheckBox::setSelected(bool selected) {
  selected_ = selected;
  if (toggle_) toggle_->setValue(selected);
  SetLabelColor();
}

void CheckBox::setDepth(int d) {
  depth_ = d;
  if (bg_) bg_->setDepth(d);
  if (fg_) fg_->setDepth(raised(d));
  if (label_) label_->setDepth(raised(d, 2));
}

void CheckBox::SetGray(bool isGray) {
  isGray_ = isGray;
  if (!bg_) return;
  bg_->setColor(isGray ? Color{0.5f, 0.5f, 0.5f, 1} : white);
  collider_->setEnabled(!isGray);
}

void CheckBox::SetTextSize(int w, int h) {
  textSize_ = {w, h};
  if (!w || !h || !label_) return;
  label_->setOverflow(Label::Overflow::resizeHeight);
  label_->setSize(w, h);
  label_->setPivot(Pivot::topLeft);
  label_->node().setPosition({16, 9, 0});
}

// Only a text on the left shows whether the box is ticked.
void CheckBox::SetLabelColor() {
  if (!isLabelLeft || !label_) return;
  label_->setColor(Selected() ? white : labelColor_);
  label_->effect = Selected() ? Label::Effect::shadow : Label::Effect::none;
}

// The toggle has changed already.
void CheckBox::onChange(Node*) {
  AudioUtil::playClickBtnSound();
  if (auto* others = group()) {
    others->reset();
    setSelected(true);
  }
  SetLabelColor();
  onSelect(this, Selected());
}

void describe(Class<CheckBox> c) {
  c.base<Component>()
      .field<&CheckBox::styleName>("styleName")
      .field<&CheckBox::fontSize>("fontSize")
      .field<&CheckBox::isLabelLeft>("isLabelLeft")
      .property<&CheckBox::getText, &CheckBox::setText>("txt")
      .property<&CheckBox::Selected, &CheckBox::setSelected>("selected")
      .property<&CheckBox::isGray, &CheckBox::SetGray>("isGray");
  // Templates also store these under a second name.
  for (auto* name : {"groupName", "_groupName"}) c.property<&CheckBox::groupName, &CheckBox::setGroupName>(name);
  for (auto* name : {"depth", "_depth"}) c.property<&CheckBox::depth, &CheckBox::setDepth>(name);
}

}  // namespace client
