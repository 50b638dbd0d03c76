#include "core/hub/noti_const.h"
#include "core/scripts/lua_manager.h"
#include "engine/device/application.h"
#include "engine/frame/input.h"
#include "engine/scenes/scenes.h"
#include "engine/tween/tweens.h"
#include "kit_stage.h"
#include "ui/ui_create.h"
#include "ui/windows/menu_open_command.h"
#include "ui/windows/module_config.h"
#include "ui/windows/my_alert.h"
#include "ui/windows/popup_util.h"

using namespace client;

namespace {

struct BagWindow : Window {
  BagWindow() { moduleName = "Bag"; }
  void OnStart() override {
    setSize(600, 400);
    sort = &UICreate::createButton(*content, "sort", 100, -100, 100, 40, 20);
  }
  Button* button() { return sort.get(); }
  Ref<Button> sort;
};
struct HiddenWindow : BagWindow {
  HiddenWindow() { isDispose = false; }
};

struct Windows : testing::Test {
  Windows() {
    the<AppFacade>().registerCommands = [](AppFacade& facade) {
      facade.RegisterCommand<MenuOpenCommand>(NotiConst::MENU_OPEN);
    };
    AppFacade::Instance().reset();
    ModuleConfig::getInstance().addWindow<BagWindow>("bag");
    ModuleConfig::getInstance().addWindow<HiddenWindow>("hidden");
  }
  void menu(const char* name, int action = WinParam::ACTION_AUTO) {
    AppFacade::Instance().SendNotification(NotiConst::MENU_OPEN, std::make_shared<WinParam>(name, 1, action));
    passFrames(3);
  }
  BagWindow* window(const char* name) { return dynamic_cast<BagWindow*>(ModuleConfig::getInstance().getModule(name)); }
  size_t openPanels() {
    size_t open = 0;
    for (auto& panel : stage.windows.children()) open += panel->active();
    return open;
  }
  KitStage stage;
  PopupUtil& popups = the<PopupUtil>();
};

TEST_F(Windows, LieAboveEachOther) {
  EXPECT_EQ(popups.getNewDepth(3500), 3501);
  EXPECT_EQ(popups.getWindowDepth(3500), 3500);
  EXPECT_EQ(popups.getWindowDepth(3500), 3550);
  EXPECT_EQ(popups.getWindowDepth(3500), 3600);
  popups.removeWindow(3500, 3550);
  EXPECT_EQ(popups.getWindowDepth(3500), 3650);
  EXPECT_EQ(popups.getWindowDepth(4500), 4500);
  EXPECT_EQ(popups.getNewDepth(3500), 4501);
  stage.told.clear();
  for (int depth : {3500, 3600, 3650}) popups.removeWindow(3500, depth);
  EXPECT_EQ(stage.told, "");
  popups.removeWindow(4500, 4500);
  EXPECT_EQ(stage.told, "GUIDE_CheckGuide ");
  EXPECT_EQ(popups.getWindowDepth(3500), 3500);
}

TEST_F(Windows, OpenAndCloseByNotification) {
  menu("bag", WinParam::ACTION_CLOSE);
  EXPECT_FALSE(window("bag"));
  EXPECT_EQ(ModuleConfig::getInstance().windowOrClass("bag"), "BagWindow");
  menu("bag");
  ASSERT_TRUE(window("bag"));
  Ref opened = window("bag");
  EXPECT_EQ(opened->getParentDepth(), 3500);
  menu("bag", WinParam::ACTION_OPEN);
  EXPECT_EQ(window("bag"), opened.get());
  EXPECT_EQ(popups.openNum, 1);
  menu("bag", 7);
  EXPECT_FALSE(opened);
  EXPECT_EQ(openPanels(), 0u);
  EXPECT_EQ(popups.openNum, 0);
}

TEST_F(Windows, CloseByATapOnTheirButtonOrBesideThem) {
  menu("bag");
  stage.tap(window("bag")->button()->node());
  ASSERT_TRUE(window("bag"));
  stage.tap(window("bag")->getBtnClose()->node());
  EXPECT_FALSE(window("bag"));
  menu("bag");
  the<Input>().touch(Touch::began, {568, 320});  // on its background
  the<Input>().touch(Touch::lifted, {568, 320});
  passFrames(3);
  EXPECT_TRUE(window("bag"));
  the<Input>().touch(Touch::began, {20, 20});
  the<Input>().touch(Touch::lifted, {20, 20});
  passFrames(3);
  EXPECT_FALSE(window("bag"));
}

TEST_F(Windows, WithoutABackgroundCatchTouchesToo) {
  struct Plain : BagWindow {
    Plain() { wintype = WinType::NoneBg; }
  };
  ModuleConfig::getInstance().addWindow<Plain>("plain");
  menu("plain");
  // The middle, a lower right corner of the window, and a place above its upper left one.
  for (glm::vec2 place : {glm::vec2(568, 320), glm::vec2(568 + 290, 320 - 190), glm::vec2(568 - 310, 320 + 210)}) {
    EXPECT_TRUE(window("plain"));
    the<Input>().touch(Touch::began, place);
    the<Input>().touch(Touch::lifted, place);
    passFrames(3);
  }
  EXPECT_FALSE(window("plain"));
}

TEST_F(Windows, CoverAScreenOfAnyShape) {
  Node& below = stage.button(stage.root, "below", {0, 0}).node();
  menu("bag");
  for (glm::ivec2 screen : {glm::ivec2(2400, 1080), glm::ivec2(1024, 768), glm::ivec2(720, 1600)}) {
    the<Application>().screenWidth = screen.x;
    the<Application>().screenHeight = screen.y;
    passFrames();
    const glm::vec2 half = UiRoot::screenSize(stage.root) / 2.0f;
    for (glm::vec2 corner : {-half + 15.0f, half - 15.0f}) {
      below.setPosition({corner, 0});
      EXPECT_FALSE(the<Hand>().tap(below)) << screen.x;
    }
  }
}

TEST_F(Windows, TakeTheFrameOfTheLastOne) {
  size_t parts = 0;
  for (int round = 0; round < 100; ++round) {
    menu("bag");
    Node& panel = *window("bag")->getParent();
    if (round == 1) parts = panel.children().size();
    if (round > 1) {
      ASSERT_EQ(panel.children().size(), parts);
    }
    EXPECT_EQ(panel.child("frameGo/titleSprite/titleLabel")->get<Label>()->text(), "Bag");
    menu("bag");
  }
  EXPECT_EQ(stage.windows.children().size(), 1u);
  EXPECT_TRUE(popups.openWinNameList.empty());
}

TEST_F(Windows, PutTheirPartsInPlace) {
  struct Place {
    const char* part;
    glm::vec3 position;
  };
  menu("bag");
  Node& panel = *window("bag")->getParent();
  for (auto& [part, position] :
       {Place{"bag", {-300, 200, 0}}, Place{"SpriteBackground", {-300, 200, 0}}, Place{"frameGo", {-300, 200, -2}},
        Place{"frameGo/closeButton", {597, -6, -0.01f}}, Place{"frameGo/titleSprite", {322, -87, 0}},
        Place{"frameGo/titleSprite/ui_common_control_045", {-305, -76, 0}},
        Place{"frameGo/bgdiSprite", {320, -615, 0}}}) {
    EXPECT_EQ(panel.child(part)->position(), position) << part;
  }
  EXPECT_EQ(panel.child("frameGo/titleSprite")->get<Sprite>()->width(), 660);
}

TEST_F(Windows, ThatAreHiddenOpenAgainOnAnyPanel) {
  menu("hidden");
  Ref first = window("hidden");
  menu("hidden");
  ASSERT_TRUE(first && !first->isShow());
  menu("bag");  // on the panel that is free now
  menu("hidden");
  EXPECT_EQ(window("hidden"), first.get());
  EXPECT_NE(first->getParent(), window("bag")->getParent());
  Node& background = *first->getParent()->child("SpriteBackground");
  EXPECT_EQ(background.position(), glm::vec3(-300, 200, 0));
  EXPECT_EQ(background.get<Sprite>()->width(), 600);
  stage.tap(first->getBtnClose()->node());
  EXPECT_FALSE(first->isShow());
  EXPECT_TRUE(window("bag")->isShow());
  popups.closeAllWin("", false);
  popups.reset();
  passFrames(2);
  EXPECT_FALSE(first);
  EXPECT_TRUE(stage.windows.children().empty());
}

TEST_F(Windows, GiveAllBackWhenSomebodyElseEndsThem) {
  menu("bag");
  window("bag")->node().destroy();
  passFrames(2);
  EXPECT_EQ(openPanels(), 0u);
  EXPECT_EQ(popups.openNum, 0);
  EXPECT_TRUE(popups.CanGuide());
  menu("bag");
  EXPECT_TRUE(window("bag"));
}

TEST_F(Windows, ThatScriptsCloseLeaveACleanPanel) {
  for (bool dispose : {true, false}) {
    menu("bag");
    Ref closed = window("bag");
    Node& panel = *closed->getParent();
    panel.setScale({2, 2, 2});
    closed->updateReaderQ(3400);
    popups.close(&closed->node(), dispose, 3500);
    EXPECT_FALSE(ModuleConfig::getInstance().isShowing("bag"));
    EXPECT_EQ(panel.scale(), glm::vec3(1));
    EXPECT_EQ(panel.get<Panel>()->queue, Panel::Queue::automatic);
    menu("hidden");
    stage.tap(*panel.child("frameGo/closeButton"));
    EXPECT_EQ(openPanels(), 0u);
  }
}

TEST_F(Windows, HaveOneBackgroundHoweverOftenTheyAreShown) {
  struct Pictured : BagWindow {
    Pictured() { wintype = WinType::ImageBg; }
  };
  ModuleConfig::getInstance().addWindow<Pictured>("pictured");
  menu("pictured");
  window("pictured")->show();
  EXPECT_EQ(window("pictured")->getParent()->getBelow<Image>().size(), 1u);
}

TEST_F(Windows, DoNotTakeOverAFrameWhoseAtlasHasEnded) {
  auto old = std::make_unique<Atlas>();
  old->set("ui_common_control_017", {.width = 20, .height = 20});
  stage.settings.commonAtlas = old.get();
  menu("bag");
  menu("bag");
  old.reset();
  stage.settings.commonAtlas = &stage.atlas;
  menu("bag");
  EXPECT_EQ(window("bag")->getParent()->child("frameGo/titleSprite")->get<Sprite>()->atlas(), &stage.atlas);
}

TEST_F(Windows, LeaveAPanelThatStandsStill) {
  menu("bag");
  the<Tweens>().move(*window("bag")->getParent(), {300, 0, 0}, 5);
  passFrames(5);
  window("bag")->onDisposeFinish();
  menu("bag");
  EXPECT_EQ(window("bag")->getParent()->position(), glm::vec3(0));
}

TEST_F(Windows, CloseTogether) {
  Node& scripted = stage.root.addChild("scripted");
  popups.show(&scripted, 3500);
  menu("bag");
  menu("hidden");
  popups.isOpeningWin = true;
  popups.closeAllWin("hidden", true);
  EXPECT_FALSE(window("bag"));
  EXPECT_TRUE(stage.told.ends_with("GAME_CloseAllWin "));
  ASSERT_EQ(popups.openWinNameList.size(), 1u);
  EXPECT_EQ(popups.openWinNameList[0]->name, "hidden");
  EXPECT_TRUE(popups.isOpeningWin);
  popups.reset();
  popups.close(&scripted, true, 3500);
  passFrames(2);
  EXPECT_EQ(stage.windows.children().size(), 1u);  // that of "hidden"
}

TEST_F(Windows, WithoutAPlaceAreNotShown) {
  stage.windows.destroyNow();
  menu("bag");
  EXPECT_FALSE(window("bag"));
  EXPECT_EQ(the<Log>().count("\"window\""), 1u);
}

TEST_F(Windows, OfTheScriptsEndWithThem) {
  auto& windows = ModuleConfig::getInstance();
  windows.OpenOrCloseLuaWin("PackWindow", true);
  EXPECT_TRUE(windows.isShowing("PackWindow"));
  menu("bag");
  const Ref<Node> open = &stage.root.addChild("open"), hidden = &stage.root.addChild("hidden"),
                  forgotten = &stage.root.addChild("forgotten"), within = &stage.root.addChild("within"),
                  elsewhere = &stage.root.addChild("elsewhere");
  popups.show(forgotten.get(), 6400);
  popups.reset();  // on leaving the world, while its loading window is open
  for (auto& window : {open, hidden, within, elsewhere}) popups.show(window.get(), 3500);
  popups.close(hidden.get(), false, 3500);
  within->setParent(open.get());
  elsewhere->setParent(nullptr);
  const Ref<Node> placed = &popups.getPanel()->node().addChild("placed without show");
  popups.getWindowDepth(4500);
  popups.isOpeningWin = true;
  the<Tweens>().move(*open->parent(), {300, 0, 0}, 0.01f);

  the<LuaManager>().Destroy();
  EXPECT_FALSE(windows.isShowing("PackWindow"));
  for (auto& window : {open, hidden, forgotten, within, elsewhere, placed}) EXPECT_FALSE(window);
  EXPECT_TRUE(window("bag"));
  EXPECT_EQ(openPanels(), 1u);
  EXPECT_EQ(popups.openNum, 1);
  EXPECT_EQ(popups.getNewDepth(0), 3501);
  EXPECT_FALSE(popups.isOpeningWin);
  Node& next = stage.root.addChild("of the next scripts");
  popups.show(&next, 3500);
  passFrames();
  EXPECT_EQ(popups.getNewDepth(0), 3551) << "the old ones give nothing back any more";
  EXPECT_EQ(next.parent()->position(), glm::vec3(0)) << "its panel stands still";
}

// ---- questions

TEST_F(Windows, AnAlertCallsOnlyTheChosenAnswer) {
  std::string seen;
  auto ask = [&] {
    MyAlert::settings().cancelEnable = true;
    MyAlert::getInstance().showWindow(
        "Buy it?", [&] { seen += "ok "; }, "Shop", [&] { seen += "cancel "; });
    passFrames(4);
  };
  auto button = [&](const char* name) -> Node& {
    return *MyAlert::getInstance().node().child(std::string("content/") + name);
  };
  ask();
  EXPECT_EQ(button("okBtn").position(), glm::vec3(110, -174, 0));
  EXPECT_EQ(button("desLabel").position(), glm::vec3(220, -60, 0));
  stage.tap(button("okBtn"));
  EXPECT_EQ(seen, "ok ");
  ask();
  stage.tap(button("cancelBtn"));
  EXPECT_EQ(seen, "ok cancel ");
  ask();
  stage.tap(MyAlert::getInstance().getBtnClose()->node());
  EXPECT_EQ(seen, "ok cancel cancel ");
  EXPECT_FALSE(MyAlert::settings().cancelEnable);
}

TEST_F(Windows, AnAlertThatSomebodyEndsLeavesNoTexts) {
  MyAlert::settings().OK_STR = "Buy";
  MyAlert::getInstance().showWindow("first", [] {});
  passFrames(4);
  MyAlert::getInstance().node().destroy();
  MyAlert::getInstance().showWindow("second", [] {});
  passFrames(4);
  EXPECT_NE(MyAlert::getInstance().node().child("content/okBtn")->get<Button>()->text, "Buy");
}

TEST_F(Windows, AnAnswerMayAskTheNextQuestion) {
  MyAlert::getInstance().showWindow("first", [] { MyAlert::getInstance().showWindow("second", [] {}); });
  passFrames(4);
  stage.tap(*MyAlert::getInstance().node().child("content/okBtn"));
  auto& second = MyAlert::getInstance();
  ASSERT_TRUE(second.isShow());
  EXPECT_EQ(second.node().child("content/desLabel")->get<Label>()->text(), "second");
  second.showWindow("third", nullptr);
  EXPECT_FALSE(second.node().child("content/okBtn")->active());
  passFrames(8, 1.0 / 3);
}

TEST_F(Windows, AnAlertWithoutAnAnswerClosesByItself) {
  bool closed = false;
  MyAlert::getInstance().showWindow("Hello", nullptr, "", [&] { closed = true; });
  passFrames(85, 0.1);
  EXPECT_FALSE(closed);
  passFrames(10, 0.1);
  EXPECT_TRUE(closed);
  EXPECT_EQ(openPanels(), 0u);
}

}  // namespace
