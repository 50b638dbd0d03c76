#include "engine/ui/controls/text_field.h"

#include <functional>

#include "engine/frame/input.h"
#include "engine/ui/touches/ui_events.h"
#include "tests/ui_stage.h"

using namespace engine;

namespace {

class TextFieldTest : public testing::Test {
 protected:
  TextFieldTest() : node(stage.root.addChild("field")), label(node.add<Label>()), field(node.add<TextField>()) {
    label.setMaxLines(1);
    field.label = &label;
    field.defaultText = "name";
    addWidgetCollider(node);
    passFrames();
  }
  std::string typed(std::string_view text) {
    the<Input>().type(text);
    passFrames();
    return field.value();
  }
  void press(Key key) {
    the<Input>().press(key);
    passFrames();
    the<Input>().release(key);
  }
  UiStage stage;
  Node& node;
  Label& label;
  TextField& field;
};

TEST_F(TextFieldTest, TakesWhatIsTypedWhileItIsSelected) {
  int changes = 0, submits = 0;
  field.onChange += [&] { ++changes; };
  field.onSubmit += [&] { ++submits; };
  EXPECT_EQ(typed("unheard"), "");
  EXPECT_EQ(label.text(), "name");
  the<Hand>().tap(node);
  passFrames(2);
  EXPECT_EQ(label.text(), "");
  EXPECT_EQ(typed("你好"), "你好");
  EXPECT_EQ(typed("!"), "你好!");
  field.setCursor(1);
  EXPECT_EQ(typed("x"), "你x好!");
  press(Key::backspace);
  field.setSelection(1, 3);
  EXPECT_EQ(typed("们"), "你们");
  press(Key::enter);
  EXPECT_EQ(changes, 5);
  EXPECT_EQ(submits, 1);
  the<Input>().touch(Touch::began, {5, 5});  // beside it
  passFrames();
  EXPECT_EQ(typed("gone"), "你们");
  EXPECT_EQ(label.text(), "你们");
}

TEST_F(TextFieldTest, TypingArrivesBetweenTouchesAndReturnSubmits) {
  Node& below = stage.root.addChild("password");
  below.setPosition({0, 100, 0});
  below.add<Label>();
  addWidgetCollider(below);
  auto& password = below.add<TextField>();
  auto values = [&] { return field.value() + "|" + password.value(); };
  the<Hand>().tap(node);
  the<Hand>().type("anna");
  the<Hand>().tap(below);
  the<Hand>().type("secret");
  passFrames(5);
  EXPECT_EQ(values(), "anna|secret");

  int submits = 0;
  field.onSubmit += [&] { password.setSelected(true); };
  password.onSubmit += [&] { ++submits; };
  for (bool byKey : {false, true}) {
    the<Hand>().tap(node);
    passFrames(2);
    byKey ? press(Key::enter) : void(typed(" b\n12"));
    passFrames();
    EXPECT_EQ(values(), "anna b|secret12");
    EXPECT_TRUE(password.isSelected());
  }
  EXPECT_EQ(submits, 0);
  field.returnKey = TextField::ReturnKey::newLine;
  field.setSelected(true);
  EXPECT_EQ(typed("\nc"), "anna b\nc");
}

TEST_F(TextFieldTest, LimitsWhatIsTyped) {
  struct Case {
    std::function<void()> limit;
    const char *typed, *value;
  } cases[] = {
      {[&] { field.maxBytes = 12; }, "一二三四五六七", "一二三四五六"},
      {[&] { field.maxBytes = 12; }, "abcdefghijklmn", "abcdefghijkl"},
      {[&] { field.maxBytes = 12; }, "   abc", "abc"},
      {[&] { field.maxBytes = 5; }, "ab一二", "ab一"},
      {[&] { field.characterLimit = 3; }, "一二三四", "一二三"},
      {[&] { field.validation = TextField::Validation::integer; }, "-1a2-3", "-123"},
      {[&] { field.validation = TextField::Validation::decimal; }, "1.2.3", "1.23"},
      {[&] { field.onValidate = [](std::string, int, std::string c) { return c == "a" ? "A" : ""; }; }, "banana",
       "AAA"},
  };
  field.setSelected(true);
  for (auto& each : cases) {
    field.setValue("");
    field.maxBytes = field.characterLimit = 0;
    field.validation = TextField::Validation::none;
    each.limit();
    EXPECT_EQ(typed(each.typed), each.value) << each.typed;
  }
  field.maxBytes = 2;
  field.setValue("as a whole");
  EXPECT_EQ(field.value(), "as a whole");
  EXPECT_TRUE(TextField::checkStringisChineseReg("a字"));
  EXPECT_FALSE(TextField::checkStringisChineseReg("字a"));
}

}  // namespace
