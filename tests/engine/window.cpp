#include <fmt/format.h>

#include "engine/classes/classes.h"
#include "engine/device/application.h"
#include "engine/frame/input.h"
#include "engine/loop/engine_classes.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node_copy.h"
#include "engine/scenes/template_asset.h"
#include "engine/script/script_machine.h"
#include "engine/tween/tweens.h"
#include "engine/ui/controls/text_field.h"
#include "engine/ui/lists/scroll_view.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/ui_tools.h"
#include "packing/package_writer.h"
#include "tests/temporary_folder.h"
#include "tests/ui_stage.h"

using namespace engine;

namespace {

constexpr const char* window = R"({
  "name": "shop",
  "components": [{"class": "Panel", "depth": 10}],
  "children": [
    {"name": "title", "position": [0, 200, 0], "components": [
      {"class": "Label", "text": "[435569]商店[-]", "overflow": "resizeFreely", "fontSize": 30, "depth": 2, "pivot": "top"}]},
    {"name": "buy", "position": [200, -200, 0], "components": [
      {"class": "Sprite", "atlas": {"asset": "icons"}, "spriteName": "button", "type": "sliced", "width": 120, "height": 40},
      {"class": "BoxCollider"}, {"class": "EventListener"}]},
    {"name": "wish", "position": [-200, -200, 0], "components": [
      {"class": "Label", "maxLines": 1, "width": 200, "height": 30, "colliderFollows": true},
      {"class": "BoxCollider"}, {"class": "TextField", "maxBytes": 8, "label": {"node": "wish", "component": "Label"}}]},
    {"name": "goods", "components": [
      {"class": "Panel", "depth": 11, "clipping": "soft", "clipRegion": [0, 0, 300, 200]},
      {"class": "ScrollView", "movement": [0, 1, 0]}],
     "children": [{"name": "grid", "position": [0, 75, 0], "components": [
       {"class": "Grid", "maxPerLine": 1, "cellHeight": 50}], "children": [
       {"name": "row", "components": [
         {"class": "Sprite", "atlas": {"asset": "icons"}, "spriteName": "button", "width": 300, "height": 50,
          "colliderFollows": true},
         {"class": "BoxCollider"}, {"class": "DragForwarder"}]}]}]}
  ]})";

// What a script writer without a phone does: open a window, read it, and use it like a player.
TEST(Window, OpensFromAPackageAndCanBeUsed) {
  TemporaryFolder folder;
  UiStage stage;
  addEngineClasses();
  the<Application>().packageStore = folder.path();
  std::string path = folder / "shop.ab";
  std::string picture("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\x40\0\0\0\x40", 24);  // 64 × 64
  client::writePackage(
      path, {{"icons.png", picture},
             {"icons.atlas", R"({"texture": "icons.png", "sprites": {"button": [0, 0, 20, 20, 4, 4, 4, 4]}})"},
             {"shop.prefab", window}});
  AssetPackage* package = the<Assets>().open(path);
  ASSERT_TRUE(package);
  auto* stored = dynamic_cast<TemplateAsset*>(package->load("shop"));
  ASSERT_TRUE(stored);
  Node& shop = stored->nodes.make(&stage.root);
  Node& grid = *shop.child("goods/grid");
  for (int i = 0; i < 9; ++i) copyOf(*grid.child("row")).name = fmt::format("row {}", i);
  passFrames(2);
  for (auto& line : the<Log>().lines()) ADD_FAILURE() << line.text;

  EXPECT_EQ(shop.child("title")->get<Label>()->shownText(), "商店");
  EXPECT_EQ(shop.child("title")->get<Label>()->width(), 60);
  EXPECT_EQ(shop.child("title")->position(), glm::vec3(0, 200, 0));
  EXPECT_EQ(grid.child("row 8")->position(), glm::vec3(0, -450, 0));
  EXPECT_EQ(shop.get<Panel>()->drawCalls().size(), 2u);

  int bought = 0;
  shop.child("buy")->get<EventListener>()->click = [&](Node*) { ++bought; };
  EXPECT_TRUE(the<Hand>().tap("shop/buy"));
  passFrames(3);
  EXPECT_EQ(bought, 1);

  EXPECT_TRUE(the<Hand>().drag("goods/grid/row 1", {0, 120}));
  passFrames(100);
  EXPECT_GT(shop.child("goods")->position().y, 100);

  EXPECT_TRUE(the<Hand>().tap("shop/wish"));
  the<Input>().type("一帆风顺平安");
  passFrames(3);
  EXPECT_EQ(shop.child("wish")->get<TextField>()->value(), "一帆风顺");
}

TEST(Window, IsBuiltAndUsedByScripts) {
  UiStage stage;
  addEngineClasses();
  ScriptMachine scripts;
  for (auto* info : {&classInfo<Node>(), &classInfo<Label>(), &classInfo<EventListener>(), &classInfo<Tweens>(),
                     &classInfo<Tween>(), &classInfo<UiTools>(), &classInfo<Hand>()}) {
    scripts.addClass(*info);
  }
  scripts.runText(R"(
    local button = Node.find("MainUIRoot"):addChild("button")
    local label = button:add("Label")
    label.text = "开始"
    label.overflow = Label.Overflow.resizeFreely
    label.color = {r = 1, g = 0.5, b = 0}
    button:add("BoxCollider")
    label.colliderFollows = true
    local clicks = 0
    local listener = EventListener.of(button)
    listener.click = function(node) clicks = clicks + 1; label.text = node.name .. clicks end
    listener:addClick(function(node) Tweens.move(node, {100, 0, 0}, 0.5):with(Tween.Ease.linear) end)
    Hand.tap("MainUIRoot/button")
  )");
  passFrames(30);
  Node& button = *stage.root.child("button");
  EXPECT_EQ(button.get<Label>()->text(), "button1");
  EXPECT_EQ(button.get<Label>()->color(), (Color{1, 0.5f, 0, 1}));
  EXPECT_EQ(button.position().x, 100);
  for (auto& line : the<Log>().lines()) ADD_FAILURE() << line.text;
}

TEST(Window, HasItsToolkitWithinReachOfScripts) {
  UiStage stage;
  addEngineClasses();
  ScriptMachine scripts;
  for (const char* name : {"Node", "Localization", "TextLayout"}) scripts.addClass(*the<Classes>().find(name));
  scripts.runText(R"(
    local bar = Node.find("MainUIRoot"):addChild("bar")
    local title = bar:addChild("title")
    Localization.texts.bag = "Bag"
    title:add("Label")
    title:add("LocalizedText").key = "bag"
    bar:add("Widget").width = 300
    local anchors = title:add("Anchors")
    anchors.leftTarget, anchors.leftRelative, anchors.leftAbsolute = bar.parent, 0, 10
    bar:copy(title).name = "inner"

    local toggle, heard = bar:add("Toggle"), ""
    local function second() heard = heard .. "b" end
    toggle:addOnChange(function() heard = heard .. "a" end)
    toggle:addOnChange(second)
    toggle.value = true
    toggle:removeOnChange(second)
    toggle.value = false
    assert(heard == "aba", heard)

    local label = title:get("Label")
    label:shareSettings()
    assert(TextLayout.CalculateLastPrintedSize("a\nb").y == 2 * TextLayout.lineHeight)
    assert(TextLayout.withoutMarks("[b]x[-]") == "x" and Localization.Get("bag") == "Bag")
  )");
  passFrames(2);
  Node& copied = *stage.root.child("bar/title/inner/title");
  EXPECT_EQ(copied.get<Label>()->text(), "Bag");
  EXPECT_TRUE(copied.children().empty());
  EXPECT_EQ(stage.root.child("bar/title")->position().x, -568 + 10 + 50);
}

TEST(Window, GivesScriptsItsSumsAndWhatIsDrawn) {
  UiStage stage;
  addEngineClasses();
  ScriptMachine scripts;
  for (const char* name : {"Node", "UiTools", "Tweens", "Tween", "Panel", "Key"}) {
    scripts.addClass(*the<Classes>().find(name));
  }
  scripts.runText(R"(
    function near(a, b) return math.abs(a - b) < 0.01 end
    assert(near(UiTools.wrapAngle(350), -10) and near(UiTools.turnToward(350, 10, 5), 355))
    assert(near(UiTools.springStep(0, 10, 10, 0.1), 6.34))
    local slower = UiTools.slowDown(10, 10, 0.1)
    assert(near(slower[1], 3.66) and near(slower[2], 0.63))
    local moved = UiTools.rectInside({0, 0, 10, 200}, {5, 5, 100, 100})
    assert(moved.x == 5 and moved.y == -45)
    assert(UiTools.colorText({1, 0, 0.2}) == "ff0033" and UiTools.color("ff000000").a == 0)
    assert(Key.escape == 0 and Key.a and Key.f15 and Key.volumeUp)

    Node.find("MainUIRoot"):addChild("label"):add("Label").text = "text"
    seen = {}
    for key, way in pairs {text = {"old text!!", "new"}, point = {{x = 0, y = 4}, {x = 10, y = 4}},
                           color = {{1, 0, 0, 1}, {0, 0, 1, 1}}, number = {2, 4},
                           counter = {"2", 4}, counterInTexts = {"2", "4"},
                           angles = {{x = 0, y = 0, z = 0}, {0, 90, 0}}} do
      Tweens.value(way[1], way[2], 1, function(value) seen[key] = value end):with(Tween.Ease.linear)
    end
    assert(not pcall(Tweens.value, {}, {}, 1, print) and not pcall(Tweens.value, "a", {print}, 1, print)))");
  passFrames(5, 0.1);
  scripts.runText(R"(
    assert(seen.text == "ned tex" and near(seen.point.x, 5) and seen.point.y == 4, seen.text)
    assert(near(seen.color[1], 0.5) and seen.color[4] == 1 and near(seen.number, 3) and near(seen.angles.y, 45))
    assert(near(seen.counter, 3) and near(seen.counterInTexts, 3))
    local drawn = Node.find("MainUIRoot"):get("Panel").drawn
    assert(#drawn == 1 and drawn[1].renderQueue == 3000 and drawn[1].clipping == Panel.Clipping.none))");
  passFrames(6, 0.1);
  scripts.runText("assert(seen.text == 'new' and seen.point.x == 10)");
}

}  // namespace
