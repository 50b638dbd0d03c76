/*
 * Checks how panels gather widgets into draw calls, hand out render queues and keep nodes within
 * their clip region, and how widgets report their place. Draw calls and queues are worked out as
 * frames pass, so the tests change something, let a frame go by and then compare.
 */
#include "engine/ui/widgets/panel.h"

#include <fmt/format.h>

#include "engine/log.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/canvas.h"
#include "engine/ui/widgets/texture_picture.h"
#include "tests/ui_stage.h"

using namespace engine;

namespace {

class PanelTest : public testing::Test {
 protected:
  // Lets a frame pass first, then writes each panel as start+count: "3000+2 " has two draw calls,
  // at queues 3000 and 3001.
  std::string queues(std::initializer_list<Panel*> panels) {
    passFrames();
    std::string text;
    for (Panel* panel : panels) text += fmt::format("{}+{} ", panel->startingRenderQueue, panel->drawCalls().size());
    return text;
  }
  UiStage stage;
};

TEST_F(PanelTest, WidgetsShareADrawCallWhileTheirAssetStaysTheSame) {
  Atlas other;
  other.set("red", {.width = 4, .height = 4});
  EXPECT_EQ(queues({stage.panel}), "3000+0 ");
  Sprite& a = stage.sprite(stage.root, "a", {0, 0}, 1);
  Sprite& b = stage.sprite(stage.root, "b", {0, 0}, 1);
  Sprite& c = stage.sprite(stage.root, "c", {0, 0}, 1);
  b.setAtlas(&other);
  EXPECT_EQ(a.renderQueue(), 0);
  EXPECT_EQ(queues({stage.panel}), "3000+2 ");
  EXPECT_EQ(a.renderQueue(), 3000);
  EXPECT_EQ(b.renderQueue(), 3001);
  EXPECT_EQ(c.renderQueue(), 3000);
  // At equal depth c joins a's call in spite of b; at depth 2 it must be drawn after b and needs a
  // third call.
  c.setDepth(2);
  EXPECT_EQ(queues({stage.panel}), "3000+3 ");
  EXPECT_EQ(c.renderQueue(), 3002);
  // An invisible widget drops out, and a and c, no longer parted by b, share a call again.
  b.setAlpha(0);
  EXPECT_EQ(queues({stage.panel}), "3000+1 ");
  c.setSpriteName("no such");
  a.node().destroy();
  EXPECT_EQ(queues({stage.panel}), "3000+0 ");
  passFrames();
  EXPECT_EQ(the<Log>().count("has no sprite \"no such\""), 1u);
}

TEST_F(PanelTest, PanelsTakeConsecutiveQueues) {
  auto panel = [&](const char* name, int depth) {
    Node& node = stage.root.addChild(name);
    stage.sprite(node, "picture", {0, 0});
    node.addChild("text").add<Label>().setText("text");
    auto& panel = node.add<Panel>();  // takes what is there already
    panel.setDepth(depth);
    return &panel;
  };
  Panel *high = panel("high", 9), *low = panel("low", 3), *middle = panel("middle", 5);
  EXPECT_EQ(queues({low, middle, high}), "3000+2 3002+2 3004+2 ");
  middle->queue = Panel::Queue::startAt;
  // A fixed start also moves the panels after it: middle takes 3500 and 3501, so high begins at
  // 3502.
  middle->startingRenderQueue = 3500;
  EXPECT_EQ(queues({low, middle, high}), "3000+2 3500+2 3502+2 ");
  middle->queue = Panel::Queue::automatic;
  high->node().child("text")->setParent(&low->node());
  EXPECT_EQ(queues({low, middle, high}), "3000+2 3002+2 3004+1 ") << "both texts are one call";
  low->setEnabled(false);
  EXPECT_EQ(queues({stage.panel, middle, high}), "3000+2 3002+2 3004+1 ") << "the panel above takes over";
}

TEST_F(PanelTest, MayEndWhileItsWidgetsMove) {
  for (bool whole : {false, true}) {
    Node& window = stage.root.addChild("window");
    auto& panel = window.add<Panel>();
    Node& stays = stage.sprite(window, "stays", {0, 0}).node();
    Node& moves = stage.sprite(window, "moves", {0, 0}).node();
    passFrames();
    panel.destroy();
    // No frame has passed since the panel was told to end, so the widget leaves a panel that is on
    // its way out.
    moves.setParent(&stage.root);
    if (whole) window.destroy();
    passFrames(2);
    EXPECT_EQ(moves.get<Sprite>()->panel(), stage.panel);
    // With the whole window gone, stays is a dangling reference, so whole must be tested first.
    EXPECT_TRUE(whole || stays.get<Sprite>()->renderQueue() == 3000);
  }
}

TEST_F(PanelTest, KeepsThingsInsideItsRegion) {
  Panel& panel = *stage.panel;
  panel.clipping = Panel::Clipping::soft;
  // The region is given by middle and size: it runs from 0 to 200 and from -50 to 50. The sprite
  // spans -40 to 60 and 10 to 110, so it moves by 40 and -60.
  panel.clipRegion = {100, 0, 200, 100};
  panel.clipSoftness = {0, 0};
  Node& node = stage.sprite(stage.root, "a", {10, 60}).node();  // 100 × 100
  EXPECT_TRUE(panel.keepInside(node, true));
  EXPECT_EQ(node.position(), glm::vec3(50, 0, 0));
  EXPECT_FALSE(panel.keepInside(node, true));
  node.get<Sprite>()->setSize(300, 50);
  node.setPosition({160, 0, 0});  // from 10 to 310: it has to fill the region
  EXPECT_TRUE(panel.keepInside(node, false));
  passFrames(60);
  EXPECT_EQ(node.position(), glm::vec3(150, 0, 0));
}

TEST_F(PanelTest, WidgetsKnowWhereTheyLie) {
  Sprite& a = stage.sprite(stage.root, "a", {20, 10});
  a.takePictureSize();
  a.setPivot(Pivot::topLeft);
  // The picture is 40 × 30, so its upper left corner lies at 20 - 20 and 10 + 15. A new pivot
  // moves the position, not the picture.
  EXPECT_EQ(a.node().position(), glm::vec3(0, 25, 0));
  Node& group = stage.root.addChild("group");
  a.node().setParent(&group, false);
  stage.sprite(group, "b", {100, 0}).setSize(1, 1);
  Bounds bounds = boundsBelow(group, stage.root);
  EXPECT_EQ(bounds.min(), glm::vec3(0, -5, 0));
  EXPECT_EQ(bounds.max(), glm::vec3(101, 25, 0));
  BoxCollider& box = addWidgetCollider(a.node());
  a.setWidth(60);
  EXPECT_EQ(box.center, glm::vec3(30, -15, 0));
  EXPECT_EQ(box.size, glm::vec3(60, 30, 0));
  // Corner 2 is the upper right one, at (60, 25) from the middle of the screen.
  glm::vec3 corner = the<UiEvents>().camera()->worldToScreen(a.worldCorners()[2]);
  EXPECT_NEAR(corner.x, 568 + 60, 0.01);
  EXPECT_NEAR(corner.y, 320 + 25, 0.01);
}

}  // namespace
