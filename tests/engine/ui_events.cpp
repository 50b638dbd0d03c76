#include "engine/ui/touches/ui_events.h"

#include <fmt/format.h>

#include <functional>

#include "engine/log.h"
#include "tests/ui_stage.h"

using namespace engine;

namespace {

class UiEventsTest : public testing::Test {
 protected:
  // Writes down what happens to a node.
  void listen(Node& node) {
    auto& listener = EventListener::of(node);
    listener.press += [this](Node* it, bool down) { note(*it, down ? "press" : "release"); };
    listener.hover += [this](Node* it, bool over) { note(*it, over ? "enter" : "leave"); };
    listener.drag += [this](Node* it, glm::vec2 delta) { note(*it, fmt::format("drag({},{})", delta.x, delta.y)); };
    listener.dragEnd += [this](Node* it) { note(*it, "drop"); };
    listener.click += [this](Node* it) { note(*it, "click"); };
  }
  void note(Node& node, std::string_view what) {
    trace += fmt::format("{}.{} ", node.name, what);
    if (then) then(what);
  }
  std::string taken() { return std::exchange(trace, {}); }
  Node& button(const char* name, glm::vec2 position = {0, 0}, int depth = 0) {
    Node& node = stage.button(stage.root, name, position, depth).node();
    listen(node);
    return node;
  }

  std::string trace;
  std::function<void(std::string_view)> then;
  UiStage stage;
};

TEST_F(UiEventsTest, ATapClicksUnlessItBecomesADrag) {
  button("a");
  auto& input = the<Input>();
  EXPECT_TRUE(the<Hand>().tap("MainUIRoot/a"));
  passFrames(3);
  EXPECT_EQ(taken(), "a.press a.release a.click ");
  input.touch(Touch::began, {568, 320});
  input.touch(Touch::moved, {571, 324});  // a finger is never quite still
  input.touch(Touch::lifted, {571, 324});
  passFrames(4);
  EXPECT_EQ(taken(), "a.press a.release a.click ");
  input.touch(Touch::began, {568, 320});
  input.touch(Touch::moved, {560, 320});
  passFrames(2);
  input.touch(Touch::moved, {568, 350});
  passFrames();
  input.touch(Touch::moved, {568, 320});
  input.touch(Touch::lifted, {568, 320});
  passFrames(2);
  EXPECT_EQ(taken(), "a.press a.drag(0,30) a.drag(0,-30) a.release a.drop ");
  input.touch(Touch::began, {568, 320});
  input.touch(Touch::cancelled, {568, 320});
  passFrames(3);
  EXPECT_EQ(taken(), "a.press a.release ");
}

TEST_F(UiEventsTest, APressedNodeThatWasOffGetsItsReleaseButNoClick) {
  Node& a = button("a");
  for (bool onAgain : {true, false}) {
    the<Input>().touch(Touch::began, {568, 320});
    passFrames();
    a.setActive(false);
    if (onAgain) a.setActive(true);
    the<Input>().touch(Touch::lifted, {568, 320});
    passFrames();
    EXPECT_EQ(taken(), "a.press a.release ") << onAgain;
  }
}

TEST_F(UiEventsTest, AHandlerMayEndItsNode) {
  for (const char* when : {"press", "release", "click"}) {
    Node& a = button("a");
    std::string after;
    then = [&](std::string_view what) {
      if (what == when) a.destroyNow();
    };
    EventListener::of(a).click += [&](Node*) { after += "still called"; };
    the<Hand>().tap(a);
    passFrames(3);
    EXPECT_TRUE(taken().ends_with(fmt::format("a.{} ", when)));
  }
}

struct Marker : Component, PointerListener {
  std::string* trace;
  void onClick() override { *trace += "marker "; }
};

TEST_F(UiEventsTest, AllComponentsAreToldInTheirOrder) {
  Node& node = stage.button(stage.root, "a", {0, 0}).node();
  node.add<Marker>().trace = &trace;
  listen(node);
  node.add<Marker>().trace = &trace;
  auto& click = EventListener::of(node).click;
  auto before = click;
  click = [](Node*) { throw std::runtime_error("no such window"); };
  click += before;
  the<Hand>().tap(node);
  passFrames(3);
  EXPECT_EQ(taken(), "a.press a.release marker a.click marker ");
  EXPECT_TRUE(the<Log>().has("A click: no such window"));
}

TEST_F(UiEventsTest, TheTopmostEnabledBoxIsHit) {
  auto hit = [] {
    Node* node = the<UiEvents>().under({568, 320});
    return node ? node->name : "nothing";
  };
  EXPECT_EQ(hit(), "nothing");
  button("low", {0, 0}, 1);
  Node& high = button("high", {0, 0}, 5);
  button("beside", {200, 0}, 9);
  EXPECT_EQ(hit(), "high");

  Node& window = stage.root.addChild("window");
  auto& panel = window.add<Panel>();
  Node& inside = stage.button(window, "inside", {0, 0}, -3).node();
  EXPECT_EQ(hit(), "high");
  panel.setDepth(1);
  EXPECT_EQ(hit(), "inside");
  panel.clipping = Panel::Clipping::soft;
  panel.clipRegion = {0, 100, 50, 50};
  EXPECT_EQ(hit(), "high") << "outside the panel's region";
  panel.clipOffset = {0, -100};
  EXPECT_EQ(hit(), "inside");

  // A box without a widget of its own lies where the lowest widget below it lies.
  Node& group = window.addChild("group");
  stage.sprite(group, "back", {0, 0}, -3);
  stage.sprite(group, "front", {0, 0}, 7);
  addWidgetCollider(group);
  EXPECT_EQ(hit(), "group") << "of equal ones the later in the tree";
  group.setSiblingIndex(0);
  EXPECT_EQ(hit(), "inside");
  inside.get<BoxCollider>()->setEnabled(false);
  EXPECT_EQ(hit(), "group");
  window.setActive(false);
  EXPECT_EQ(hit(), "high");
  high.destroy();
  EXPECT_EQ(hit(), "low");
}

TEST_F(UiEventsTest, TheMouseHovers) {
  button("a");
  the<Input>().moveMouse({568, 320});
  passFrames(2);
  the<Input>().moveMouse({10, 10});
  passFrames();
  EXPECT_EQ(taken(), "a.enter a.leave ");
}

TEST_F(UiEventsTest, EachFingerGoesThroughItsPhasesOneByOne) {
  auto& input = the<Input>();
  input.touch(Touch::moved, {9, 9}, 3);  // never began
  input.touch(Touch::began, {1, 1}, 7);
  input.touch(Touch::moved, {2, 1}, 7);
  input.touch(Touch::moved, {4, 1}, 7);
  input.touch(Touch::began, {5, 5}, 1);
  input.touch(Touch::lifted, {4, 1}, 7);
  std::string phases;
  for (int frame = 0; frame < 4; ++frame) {
    passFrames();
    for (auto& touch : input.touches())
      phases += fmt::format("{}:{}({}) ", touch.finger, int(touch.phase), touch.delta.x);
    phases += "| ";
  }
  EXPECT_EQ(phases, "7:0(0) 1:0(0) | 7:1(3) 1:2(0) | 7:3(0) 1:2(0) | 1:2(0) | ");
}

}  // namespace
