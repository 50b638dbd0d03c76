#include "core/tables/config_manager.h"
#include "engine/device/clipboard.h"
#include "engine/scenes/scenes.h"
#include "engine/ui/touches/hand.h"
#include "features/console/traffic_log.h"
#include "features/requests.h"
#include "features/sworn/sworn_confirm_panel.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/dungeon.h"
#include "messages/core/logic.h"
#include "records/role/team_vo.h"
#include "records/things/player_data.h"
#include "tests/features/feature_world.h"
#include "ui/data_utils.h"
#include "ui/lists/tabbed_pane.h"
#include "ui/windows/module_config.h"

namespace client {
namespace {

using FeatureWindows = FeatureWorld;

TEST_F(FeatureWindows, AWeddingWishIsWrittenAndSent) {
  content[table("role")] = content[table("subRole")] = "curse";
  content[table("lang")] += "107924 = A hint that is longer than any wish\n";
  enter();
  openWindow("EditWishWindow", 0, 77);
  notes();
  touch("btn_send");
  EXPECT_EQ(notes(), "107939;");  // nothing was written yet

  write("Area_Bg", "a-curse");
  touch("btn_send");
  EXPECT_EQ(notes(), "107937;");

  std::string twenty;
  for (int i = 0; i < 20; ++i) twenty += "福";
  write("Area_Bg", twenty + "多");
  touch("btn_send");
  EXPECT_EQ(sent(), Frame(Proto10101412{.wedding_id = 77, .wishes = twenty}));
  receive(50101412);
  EXPECT_FALSE(the<ModuleConfig>().isShowing("EditWishWindow"));
}

TEST_F(FeatureWindows, AnOathIsSwornOrRefused) {
  content[table("lang")] += "110701 = With {0}?\n";
  enter();
  auto partner = std::make_shared<TeamMemVo>();
  partner->id = 8;
  partner->name = "[ff0000][b]Wu";
  role->teamVo->mems = {partner};
  auto answer = [&](const char* word) {
    Node& oath = DataUtils::getMainUIGo()->addChild("oath");
    oath.add<SwornConfirmPanel>();
    passFrames(2);
    EXPECT_EQ(oath.getBelow<Label>().at(0)->text(), "With Wu?");
    touch(word);
    EXPECT_FALSE(SwornConfirmPanel::instance());
    return sent();
  };
  EXPECT_EQ(answer("No"), Frame(Proto10101701{.will = 1}));
  EXPECT_EQ(answer("Yes"), Frame());
  EXPECT_NE(notes().find("110737;"), std::string::npos);  // too young

  role->lvl = 99;
  EXPECT_EQ(answer("Yes"), Frame(Proto10101701{.will = 0}));
  role->teamVo->isLeager = true;  // who pays, and is asked once more
  EXPECT_EQ(answer("Yes"), Frame());
  touch("okBtn");
  EXPECT_EQ(sent(), Frame(Proto10101701{.will = 0}));
}

TEST_F(FeatureWindows, TheConsoleSendsCommandsAndEditsBlurs) {
  content[table("newGuard")] = "{}";
  enter();
  openWindow("test", 0);
  const std::pair<const char*, Frame> lines[] = {
      {"money 999 -2", Proto11499999{.cmd_name = "money", .param1 = 999, .param2 = -2}},
      {"money much", {}},
      {"scene 404", {}}};
  for (const auto& [line, frame] : lines) {
    write("input", line);
    touch("发送");
    EXPECT_EQ(sent(), frame) << line;
  }
  EXPECT_EQ(notes(), "open test 0;404场景不存在;");

  write("input", R"("3": {"time": 2})");
  touch("模糊配置");
  EXPECT_EQ(the<ConfigManager>().table("newGuard")["radials"]["3"]["time"].toText(), "2");
}

TEST_F(FeatureWindows, TheConsoleHidesSceneryAndWaterAndShowsThemAgain) {
  content["ArtResources/Scene/field.scene"] = R"({"children": [{"name": "Scene", "children": [
    {"name": "WallBox"}, {"name": "huimieshanmai_02", "children": [{"name": "shui_010"}]}]}]})";
  enter();
  openWindow("test", 0);
  const Node &hill = *the<Scenes>().find("huimieshanmai_02"), &water = *hill.child("shui_010");
  const Node& wall = *the<Scenes>().find("WallBox");
  const std::tuple<const char*, bool, bool> taps[] = {
      {"隐藏场景", false, true}, {"隐藏场景", true, true}, {"隐藏水", true, false}, {"隐藏水", true, true}};
  for (const auto& [button, hasHill, hasWater] : taps) {
    touch(button);
    EXPECT_EQ(std::tuple(hill.active(), water.active(), wall.active()), std::tuple(hasHill, hasWater, true)) << button;
  }
}

TEST_F(FeatureWindows, TheTrafficLogIsOffAtFirstAndOutlivesItsPanel) {
  enter();
  openWindow("test", 0);
  ticks(30);
  the<ModuleConfig>().getModule("test")->node().getBelow<TabbedPane>().front()->setSelectedIndex(0);
  receive(Proto50400911{.max_piece = 1});
  EXPECT_EQ(the<TrafficLog>().text(), "");

  touch("开始");
  write("filter", "50400934");
  receive(Proto50400911{.max_piece = 1});
  receive(50400934);
  touch("复 制");
  EXPECT_NE(the<Clipboard>().text.find("50400911:0"), std::string::npos);
  EXPECT_EQ(the<Clipboard>().text.find("50400934"), std::string::npos);

  for (int i = 0; i < 30; ++i) receive(Proto50400911{.max_piece = 1});
  ticks(1);
  const Node& lines = *the<Scenes>().find("MsgPanel");
  EXPECT_TRUE(the<Hand>().drag("drag", {100, -100}));
  ticks(30);
  EXPECT_EQ(lines.position().x, 0);
  EXPECT_LT(lines.position().y, -50) << "older lines have come into view";

  the<ModuleConfig>().getModule("test")->node().destroy();
  ticks(2);
  receive(50400934);
  EXPECT_NE(the<TrafficLog>().text().find("50400934:0"), std::string::npos);
}

}  // namespace
}  // namespace client
