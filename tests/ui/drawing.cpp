#include "core/scripts/ui_ref_root.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/space/renderer.h"
#include "kit_stage.h"
#include "ui/drawing/render_order.h"
#include "ui/drawing/sz_ui_manager.h"
#include "ui/widget_helpers.h"

using namespace client;

namespace {

struct Drawing : testing::Test {
  Node& panel(Node& parent, const char* name, int depth) {
    Node& node = parent.addChild(name);
    node.add<Panel>().setDepth(depth);
    return node;
  }
  // A model whose materials have these render queues.
  Node& model(Node& parent, std::initializer_list<int> queues) {
    Node& node = parent.addChild("model");
    auto& renderer = node.add<Renderer>();
    for (int queue : queues) renderer.addMaterial(&shader).setRenderQueue(queue);
    return node;
  }
  static std::vector<int> queues(const Node& model) {
    std::vector<int> all;
    for (auto& material : model.get<Renderer>()->materials()) all.push_back(material->renderQueue());
    return all;
  }
  KitStage stage;
  Shader shader;
  RenderUtil& order = the<RenderUtil>();
};

TEST_F(Drawing, KeepsTheOrderOfMaterials) {
  Node& model = this->model(stage.root, {3100, 3000, 3000});
  order.SetRenderQueue(model, 3200);
  EXPECT_EQ(queues(model), (std::vector{3201, 3200, 3200}));
}

TEST_F(Drawing, FindsTheTopPanelOfAWindow) {
  Node& window = panel(stage.windows, "bag", 10);
  window.add<UIRefRoot>();
  Node& part = panel(window, "itemPanel", 20);
  part.add<UIRefRoot>();
  panel(window, "top", 30);
  Node& lost = the<Scenes>().make("lostPanel");
  lost.add<UIRefRoot>();
  EXPECT_EQ(topPanelOfWindow(&part)->node().name, "top");
  EXPECT_EQ(RenderOrder::GetTopUIPanel(part)->node().name, "top");
  panel(part, "younger", 30);
  EXPECT_EQ(topPanelOfWindow(&part)->node().name, "younger");
  EXPECT_EQ(RenderOrder::GetTopUIPanel(part)->node().name, "younger");
  EXPECT_EQ(topPanelOfWindow(&lost), nullptr);
  EXPECT_EQ(RenderOrder::GetTopUIPanel(lost), nullptr);
  EXPECT_EQ(RenderOrder::GetTopUIPanel(stage.windows), stage.panel);
  EXPECT_EQ(topPanelOfWindow(&stage.windows), nullptr);
  EXPECT_TRUE(the<Log>().has("获取UIRefRoot失败:window"));
}

TEST_F(Drawing, PutsModelsAboveThePanel) {
  Node& model = this->model(stage.root, {1});
  EXPECT_FALSE(order.SetRenderQueueToTop(model, nullptr)) << "nothing has been drawn yet";
  Sprite& red = stage.sprite(stage.root, "red", {0, 0});
  passFrames();
  EXPECT_TRUE(order.SetRenderQueueToTop(model, nullptr));
  EXPECT_EQ(queues(model), std::vector{3006});
  EXPECT_TRUE(order.SetRenderQueueAboveWidget(model, red, 7));
  EXPECT_EQ(queues(model), std::vector{3007});
}

TEST_F(Drawing, ClipsWhatLiesInAList) {
  Node& list = panel(stage.root, "list", 1);
  list.get<Panel>()->clipping = Panel::Clipping::soft;
  list.get<Panel>()->clipRegion = {0, 0, 568, 320};
  list.add<ScrollView>();
  Node& model = this->model(list, {1});
  Shader clipping;
  clipping.properties.insert("_ClipRange");
  order.clipShader = &clipping;
  auto area = [&] {
    order.SetRenderQueue(model, 3200);
    return model.get<Renderer>()->material()->get<glm::vec4>("_ClipRange");
  };
  EXPECT_NEAR(area().w, 0.5f, 0.001f);
  list.setPosition({0, 160, 0});
  EXPECT_NEAR(area().w, 1, 0.001f) << "also after it has moved";
}

TEST_F(Drawing, NumbersPanelsAnew) {
  Node& window = stage.root.addChild("window");
  std::vector<Panel*> panels;
  for (int depth : {7, 3, 12, 3}) panels.push_back(panel(window, "p", depth).get<Panel>());
  order.NormalizePanelDepths(window, 50);
  std::vector<int> depths;
  for (Panel* panel : panels) depths.push_back(panel->depth());
  EXPECT_EQ(depths, (std::vector{51, 50, 52, 50}));
}

TEST_F(Drawing, LooksAfterRegisteredModels) {
  auto& manager = the<SZUIManager>();
  Node& model = this->model(stage.root, {1});
  manager.AddOrResert(&model, 3, -2);
  FrameTimerManager::getInstance("default").dispose();  // as on leaving the game world
  Node& second = this->model(stage.root, {1});
  manager.AddOrResert(&second, 4);
  EXPECT_EQ(manager.GetId(&second), 10000);
  passFrames(75);
  EXPECT_EQ(queues(model), std::vector{3003});
  EXPECT_EQ(queues(second), std::vector{3004});
  second.get<Renderer>()->material()->setRenderQueue(1);
  manager.Resert(&second);
  passFrames(75);
  EXPECT_EQ(queues(second), std::vector{3004});
  model.destroyNow();
  passFrames(10);
  EXPECT_EQ(manager.GetId(&second), 10000);
}

}  // namespace
