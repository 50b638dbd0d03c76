#pragma once
#include "ui/texts/text_input.h"

namespace client {

// Several lines to type into.
class TextArea : public TextInput {
 protected:
  void build() override {
    TextInput::build();
    GetLabel()->node().setPosition({padding, -8, 0});
    uiInput()->returnKey = TextField::ReturnKey::newLine;
  }
};
void describe(Class<TextArea> c);

}  // namespace client
