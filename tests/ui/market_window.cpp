#include "core/hub/noti_const.h"
#include "count_nodes.h"
#include "engine/assets/png.h"
#include "engine/device/application.h"
#include "engine/packages/assets.h"
#include "engine/ui/lists/drag_forwarder.h"
#include "kit_stage.h"
#include "packing/package_store.h"
#include "resources/resource_manager.h"
#include "temporary_folder.h"
#include "ui/buttons/tab_button.h"
#include "ui/lists/scroll_container.h"
#include "ui/lists/tabbed_pane.h"
#include "ui/ui_create.h"
#include "ui/windows/menu_open_command.h"
#include "ui/windows/module_config.h"
#include "ui/windows/my_alert.h"

using namespace client;

namespace {

struct Sales {
  int count = 0;
};

// A list of goods. A tap on one asks whether to buy it.
struct GoodsPage : Component, ITabbed {
  void onStart() override {
    list = &UICreate::createScrollContainer(node());
    list->setSize(400, 200);
    list->setLocation(50, -50, 0);
    list->setDepth(node().getAbove<Panel>()->depth() + 2);  // above the window and its frame
    list->onComplete = Callback<void(Node*)>(this, [this](Node*) { fill(); });
  }
  void fill() {
    auto ask = [](Node*) { MyAlert::getInstance().showWindow("Buy it?", [] { ++the<Sales>().count; }); };
    for (int i = 0; i < 10; ++i) {
      goods[i] = &UICreate::createUISprite(list->content()->node(), "frame", 200, float(-25 - i * 50), ask).node();
      goods[i]->get<Sprite>()->setSize(400, 50);
      goods[i]->add<DragForwarder>().scrollView = list->dragPanel();
    }
  }
  void init() override {}
  void dispose() override {}
  bool isCreated() const override { return bool(list); }
  std::string getTitle() const override { return "Goods"; }
  std::string getEnglishTitle() const override { return "goods"; }
  Ref<ScrollContainer> list;
  Ref<Node> goods[10];
};
struct OffersPage : GoodsPage {
  std::string getTitle() const override { return "Offers"; }
};

struct MarketWindow : Window {
  MarketWindow() { wintype = WinType::ImageBg; }
  void OnStart() override {
    setSize(920, 550);
    pages = &UICreate::createTabbedPane(*content);
    pages->appendTab<GoodsPage>();
    pages->appendTab<OffersPage>();
  }
  Ref<TabbedPane> pages;
};

TEST(MarketWindow, IsWorkedByTouchesAndLeavesNothingBehind) {
  KitStage stage;
  TemporaryFolder folder;
  the<Application>().packageStore = folder.path();
  the<Assets>().inBackground = false;
  Texture picture;
  picture.width = picture.height = 2;
  picture.pixels.resize(16);
  PackageStore(folder / "vhResources")
      .add("artresources/textures/win/ui_common_tex_bg_01", {{"ui_common_tex_bg_01.png", toPng(picture)}});
  the<AppFacade>().registerCommands = [](AppFacade& facade) {
    facade.RegisterCommand<MenuOpenCommand>(NotiConst::MENU_OPEN);
  };
  AppFacade::Instance().reset();
  ModuleConfig::getInstance().addWindow<MarketWindow>("market");

  auto& packages = ResourceManager::Instance().resourceManager.nodes();
  size_t nodes = 0;
  for (int round = 1; round <= 100; ++round) {
    AppFacade::Instance().SendNotification(NotiConst::MENU_OPEN, std::make_shared<WinParam>("market"));
    passFrames(5);
    auto* market = dynamic_cast<MarketWindow*>(ModuleConfig::getInstance().getModule("market"));
    ASSERT_TRUE(market);
    ASSERT_EQ(packages.size(), 1u);  // its background
    stage.tap(market->pages->getTabButton(1)->node());
    auto* offers = market->pages->getPanelByIndex(1)->get<OffersPage>();
    ASSERT_TRUE(offers->node().active());
    ASSERT_TRUE(the<Hand>().drag(*offers->goods[2], {0, 100}));
    passFrames(60);
    stage.tap(*offers->goods[5]);  // which lay below the list's end
    stage.tap(*MyAlert::getInstance().node().child("content/okBtn"));
    ASSERT_EQ(the<Sales>().count, round);
    stage.tap(market->getBtnClose()->node());
    ASSERT_FALSE(ModuleConfig::getInstance().getModule("market"));
    ASSERT_TRUE(packages.empty());
    if (round == 1) nodes = allNodes();
  }
  EXPECT_EQ(allNodes(), nodes);
}

}  // namespace
