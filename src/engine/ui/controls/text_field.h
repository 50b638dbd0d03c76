#pragma once
#include <string>
#include <string_view>

#include "engine/callbacks.h"
#include "engine/scenes/component.h"
#include "engine/ui/texts/label.h"
#include "engine/values/color.h"

namespace engine {

// A text that the player types into. It takes what is typed while its node is the one that was touched last.
class TextField : public Component {
 public:
  enum class Validation { none, integer, decimal, lettersAndDigits, fileName };
  enum class ReturnKey { standard, submit, newLine };  // standard: a new line in labels with several, else submit

  Ref<Label> label;         // shows the text
  std::string defaultText;  // shown while there is none
  Color activeColor = white;
  Color inactiveColor{0.5f, 0.5f, 0.5f, 1};  // of the default text
  bool isPassword = false;
  Validation validation = Validation::none;
  ReturnKey returnKey = ReturnKey::standard;
  int characterLimit = 0;  // 0 for none
  int maxBytes = 0;        // of typed text, where a Chinese character counts 2; 0 for no limit
  Callback<std::string(std::string text, int at, std::string character)> onValidate;  // gives what to insert
  Callbacks<> onChange, onSubmit;

  const std::string& value() const { return value_; }
  void setValue(std::string_view value);  // replaces the whole text; `maxBytes` doesn't count here

  bool isSelected() const;
  void setSelected(bool selected);
  int cursor() const { return cursor_; }  // in characters
  void setCursor(int at) { setSelection(at, at); }
  void setSelection(int start, int end);

  void insert(std::string_view text);  // in place of the selection
  void erase();                        // the selection, or the character before the cursor
  void submit();

  // As many of a text's characters as fit into the given length, counted like maxBytes; without leading blanks.
  static std::string getFilterStr(std::string_view text, int maxLen);
  static bool checkStringisChineseReg(std::string_view text);  // whether its last character is Chinese

  void onStart() override;
  void onFrame() override;

 private:
  void change(std::u32string text, int cursor);
  std::u32string validated(const std::u32string& text, int at, char32_t character) const;
  void type(std::string_view text);  // a line break submits a field of one line
  bool takesLines() const;
  void show();

  std::string value_;
  int selectionStart_ = 0, cursor_ = 0;
  bool wasSelected_ = false;
};

void describe(Class<TextField> c);

}  // namespace engine
