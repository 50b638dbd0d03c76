#pragma once
#include <string>

#include "engine/scenes/node.h"
#include "engine/scenes/self_built.h"
#include "engine/space/box_collider.h"
#include "engine/ui/controls/text_field.h"
#include "engine/ui/texts/label.h"
#include "ui/images/sprite_presets.h"

namespace client {

// One line to type into. It builds itself before its first frame; later changes show with the next one.
class TextInput : public SelfBuilt {
 public:
  // ---- what it is built with

  std::string styleName = "TextInput";
  float padding = 6;  // left and right of the text
  int maxChars = 1000;
  int maxBytes = 0;  // as in TextField
  int maxLines = 0;  // 0 for any number
  int fontSize = 18;
  Color labelColor = white;
  glm::vec3 bgPos{0, -2, 0};
  int w = 0, h = 0;
  std::string placeholder;  // shown while there is no text
  Callbacks<> onTextChange;

  // ---- changes that the next frame shows

  void setSize(int w, int h) { this->w = w, this->h = h, isChange_ = true; }
  void setText(std::string txt) { text_ = std::move(txt), isChange_ = textChanged_ = true; }
  void SetoverflowMethod(Label::Overflow over) { over_ = over, isChange_ = true; }
  void chatLabelPivot(Pivot pivot) { pivotlabel_ = pivot, isChange_ = true; }

  // ---- changes that show at once

  void setLocation(int x, int y, int z) { node().setPosition({x, y, z}); }
  void setDepth(int d);
  int depth() const { return depth_; }
  void setValue(const std::string& value);  // also replaces what has been typed; does nothing before the input is built
  std::string getText() const { return label_ ? label_->text() : ""; }  // what it shows, also the placeholder
  Label* GetLabel() const { return label_.get(); }
  TextField* uiInput() const { return uiInput_.get(); }

  void onFrame() override;

 protected:
  void build() override;

 private:
  glm::ivec2 labelSize() const;

  Ref<UISlicedSprite> bg_;
  Ref<Label> label_;
  Ref<TextField> uiInput_;

  std::string text_;
  int depth_ = 0;
  Label::Overflow over_ = Label::Overflow::shrink;
  Pivot pivotlabel_ = Pivot::topLeft;
  bool isChange_ = false;
  bool textChanged_ = false;  // `text_` has still to replace what the player typed
};
void describe(Class<TextInput> c);

}  // namespace client
