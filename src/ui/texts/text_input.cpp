#include "ui/texts/text_input.h"

#include <cmath>
#include <utility>

#include "engine/classes/class.h"
#include "engine/to_int.h"
#include "engine/ui/widgets/raised.h"
#include "engine/ui/widgets/widget_tree.h"
#include "engine/values/value_forms.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/skin/style.h"

namespace client {

void TextInput::build() {
  node().setScale({1, 1, 1});
  auto& common = the<MyUISettings>();
  bg_ = &partBelow<UISlicedSprite>("Background");
  bg_->setAtlas(common.commonAtlas.get());
  if (auto* sprite = the<Style>().spriteOf(styleName, "upSkin")) bg_->setSpriteName(*sprite);
  bg_->setPivot(Pivot::topLeft);
  bg_->setSize(w, h);
  bg_->node().setPosition(bgPos);

  label_ = &partBelow<Label>("label");
  label_->setFont(common.HeitiFont.get());
  label_->setPivot(Pivot::topLeft);
  label_->node().setPosition({padding, -7.6f, -0.1f});
  label_->setOverflow(over_);
  label_->setMarks(false);
  label_->setSize(labelSize().x, labelSize().y);
  label_->setMaxLines(maxLines);
  label_->setFontSize(fontSize);
  label_->setColor(labelColor);

  uiInput_ = &partBeside<TextField>();
  uiInput_->label = label_;
  uiInput_->activeColor = uiInput_->inactiveColor = labelColor;
  uiInput_->maxBytes = maxBytes;
  uiInput_->characterLimit = maxChars;
  uiInput_->returnKey = TextField::ReturnKey::submit;
  if (!placeholder.empty()) uiInput_->defaultText = placeholder;
  setValue(text_);
  uiInput_->onChange += onTextChange;

  BoxCollider& collider = addWidgetCollider(node());
  collider.center = {w / 2, -(h / 2), 1};
  collider.size = {w, h, 1};
  setDepth(depth_);
}

glm::ivec2 TextInput::labelSize() const {
  return {toInt(w - 2.0 * padding), toInt(double(h) + std::trunc(label_->node().position().y))};
}

void TextInput::onFrame() {
  if (!std::exchange(isChange_, false)) return;
  label_->setPivot(pivotlabel_);
  label_->setOverflow(over_);
  if (pivotlabel_ == Pivot::top) label_->node().setPosition({w * 0.5f, -9, -0.1f});
  label_->setSize(labelSize().x, labelSize().y);
  bg_->setSize(w, h);
  if (std::exchange(textChanged_, false)) setValue(text_);
}

void TextInput::setDepth(int d) {
  depth_ = d;
  if (bg_) bg_->setDepth(d);
  if (label_) label_->setDepth(raised(d));
}

void TextInput::setValue(const std::string& value) {
  if (uiInput_) uiInput_->setValue(value);
}

void describe(Class<TextInput> c) {
  c.base<Component>()
      .field<&TextInput::styleName>("styleName")
      .field<&TextInput::padding>("padding")
      .field<&TextInput::maxChars>("maxChars")
      .field<&TextInput::maxBytes>("maxBytes")
      .field<&TextInput::maxLines>("maxLines")
      .field<&TextInput::fontSize>("fontSize")
      .field<&TextInput::labelColor>("labelColor")
      .field<&TextInput::bgPos>("bgPos")
      .field<&TextInput::w>("w")
      .field<&TextInput::h>("h")
      .property<&TextInput::depth, &TextInput::setDepth>("depth");
}

}  // namespace client
