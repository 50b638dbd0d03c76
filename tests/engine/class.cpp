#include "engine/classes/class.h"

#include <gtest/gtest.h>

#include "engine/classes/classes.h"
#include "engine/scenes/component.h"

using namespace engine;

namespace {

struct Widget : Component {
  int width = 10;
};
struct Button : Widget {
  std::string label;
  Callback<int(int)> clicked;
  std::string resize(int to) { return "int " + std::to_string(width = to); }
  std::string resize(double scale) { return "scale " + std::to_string(width = int(width * scale)); }
  std::string resize(const std::string& like, const Widget* other) { return like + (other ? "!" : "?"); }
};
struct Fancy : Button {};
struct Shop : OneOfAKind {
  int coins = 3;
};

void describe(Class<Widget> c) { c.field<&Widget::width>("width"); }
void describe(Class<Button> c) {
  c.base<Widget>()
      .field<&Button::label>("label")
      .field<&Button::clicked>("clicked")
      .property<[](Button& button) { return button.width * 2; }>("doubled")
      .method<static_cast<std::string (Button::*)(int)>(&Button::resize),
              static_cast<std::string (Button::*)(double)>(&Button::resize),
              static_cast<std::string (Button::*)(const std::string&, const Widget*)>(&Button::resize)>("resize")
      .constant("maxWidth", 100);
}
void describe(Class<Shop> c) { c.field<&Shop::coins>("coins"); }

Value call(const char* name, Object* self, Value::List arguments) {
  size_t given = arguments.size();
  arguments.resize(ClassInfo::mostParameters);
  return classInfo<Button>().find(name)->call(self, arguments.data(), given);
}

TEST(Class, TakesTheFormThatSuitsBest) {
  Services services;
  Button button;
  struct Case {
    Value::List arguments;
    const char* result;
  } cases[] = {
      {{20}, "int 20"},       {{10.0}, "int 10"}, {{1.5}, "scale 15"},  {{"12"}, "int 12"},
      {{"x", nullptr}, "x?"}, {{"x"}, "x?"},      {{5, &button}, "5!"},
  };
  for (auto& each : cases) EXPECT_EQ(call("resize", &button, each.arguments), each.result);
  EXPECT_THROW(call("resize", &button, {&button, 5}), std::invalid_argument);
}

TEST(Class, ReachesFieldsOfObjectsAndServices) {
  Services services;
  Fancy button;
  the<Classes>().add<Button, Widget, Shop>();
  auto* info = the<Classes>().of(button);
  ASSERT_EQ(info, the<Classes>().find("Button"));
  Value width = "7", wrong = "wide";
  info->find("width")->set(&button, width);
  EXPECT_EQ(info->find("doubled")->get(&button), 14);
  EXPECT_THROW(info->find("width")->set(&button, wrong), std::invalid_argument);
  EXPECT_EQ(info->find("maxWidth")->constant, 100);
  EXPECT_EQ(info->find("height"), nullptr);
  the<Shop>().coins = 4;
  EXPECT_EQ(the<Classes>().find("Shop")->find("coins")->get(nullptr), 4);
}

TEST(Class, CallbacksAreValues) {
  Services services;
  Button button;
  auto twice = Callback<int(int)>([](int number) { return 2 * number; });
  Value value = twice;
  auto* clicked = classInfo<Button>().find("clicked");
  clicked->set(&button, value);
  EXPECT_EQ(button.clicked, twice);
  EXPECT_EQ(clicked->get(&button).get<Function>()->call(std::array{Value("21")}).front(), 42);
}

}  // namespace
