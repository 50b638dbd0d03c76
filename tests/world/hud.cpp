#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/scenes/scenes.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/sprite.h"
#include "engine/ui/widgets/texture_picture.h"
#include "paths/map_config.h"
#include "records/role/setting_data.h"
#include "records/things/player_data.h"
#include "tests/small_world.h"
#include "world/hud/attacked_alert.h"
#include "world/hud/min_map_point.h"
#include "world/registry/thing_util.h"

using namespace client;

namespace {

class MiniMap : public SmallWorld {
 protected:
  MiniMap() {
    enter(R"(MapManager = {}
             function MapManager.IsShowModelIcon(data, type) return data.roleId ~= hidden end
             function MapManager.SetMapIcon(icon, data, type) note(data.roleId, type) end)");
  }
  // A panel of 100 × 100.
  MinMapPoint& makeMap(int pictureSize, bool isShown = true) {
    Node& node = the<Scenes>().make();
    node.setActive(isShown);
    node.add<Panel>().clipRegion = {0, 0, 100, 100};
    node.addChild("Icon").add<Sprite>();
    coordinates = &node.addChild("Coordinate").add<Label>();
    picture = &node.addChild("MiNiMapTex");
    picture->add<TexturePicture>().setSize(pictureSize, pictureSize);
    return node.add<MinMapPoint>();
  }
  Node* picture;
  Label* coordinates;
};

TEST_F(MiniMap, ScrollsAfterTheOwnPlayer) {
  MinMapPoint& small = makeMap(102);
  EXPECT_EQ(picture->position(), glm::vec3(0)) << "it fits";
  small.node().get<Panel>()->clipRegion = {0, 0, 50, 50};
  small.RefreshMap();
  small.MapMove();
  EXPECT_EQ(picture->position(), glm::vec3(1, -1, 0)) << "no longer";
  const float width = std::exchange(the<MapConfig>().width, 0);
  makeMap(600);
  EXPECT_TRUE(picture->children().empty());
  the<MapConfig>().width = width;
  player().setTitlePoint(12.9f, 3.7f, true);
  player().setDirection(0);
  ticks(10);
  EXPECT_EQ(coordinates->text(), "12,3");
  EXPECT_EQ(picture->position(), glm::vec3(300 - 129, 50 - 300, 0));
  EXPECT_EQ(picture->child("1")->position(), glm::vec3(129 - 300, 300 - 37, 0));
  EXPECT_NEAR(picture->child("1")->worldAngles().z, 360 - 36, 0.01);
}

TEST_F(MiniMap, KeepsAnIconForEachObjectThatTheScriptsWant) {
  MinMapPoint& map = makeMap(600);
  lua("local map = ... map.mapViewType = 2 map.onCreateIconFun = function() note('new') end hidden = 8", {&map});
  addMonster(7, start);
  addMonster(8, start);
  addMonster(9, farAway);
  settle();
  EXPECT_EQ(notes(), "1 0;new;7 2;");

  the<ThingUtil>().removeThing(7, false);
  lua("hidden = nil");
  ticks(4);
  lua("MinMapPoint.RefreshAllIcon('8')");
  EXPECT_EQ(notes(), "8 2;8 nil;") << "with the icon that was free";

  map.isShowIfAvatarNull = true;
  for (int id = 100; id < 350; ++id) addMonster(id, farAway);
  ticks(4);
  EXPECT_EQ(picture->children().size(), 253u);
  notes();
  map.node().destroy();
  lua("MinMapPoint.RefreshAllIcon('8')");
  EXPECT_EQ(notes(), "");
}

TEST_F(MiniMap, KeepsWhatScriptsSetWhileItsWindowIsHidden) {
  lua(R"(local map = ...
         map.setIconNameFun = function() note("own") end
         map:SetMapTex(map.node:child("MiNiMapTex"), false)
         map.node.active = true)",
      {&makeMap(600, false)});
  ticks(10);
  EXPECT_EQ(notes(), "own;");
  EXPECT_EQ(picture->position(), glm::vec3(0));
}

using Hud = SmallWorld;

TEST_F(Hud, AlertShowsTheAttackerUntilTheSceneChanges) {
  enter();
  const Ref<AttackedAlert> alert = &the<Scenes>().make().add<AttackedAlert>();
  alert->setData({.attack_name = "[ff0000][b]Rogue", .attack_id = 8, .attack_career = 3});
  ticks(100);
  ASSERT_EQ(AttackedAlert::instance(), alert.get());
  EXPECT_EQ(alert->node().getBelow<Sprite>().at(0)->spriteName(), "ui_common_headicon_3");
  EXPECT_EQ(alert->node().getBelow<Label>().at(0)->text(), "Rogue");
  ++role->sceneId;
  ticks(61);
  EXPECT_FALSE(AttackedAlert::instance());
}

TEST_F(Hud, SlowFramesAskTheScriptsForLess) {
  addScreen();
  enter(R"(function Main() listen("AutoAdjustExpress") listen("MainShowTipIcon") end
           function GDispatchNotifyToLua(name, body) note(name, type(body) == "table" and body.iconType or body) end)");
  auto& settings = the<SettingData>();
  passFrames(20, 0.25);
  EXPECT_EQ(the<GlobalVar>().fps, 60) << "switched off";
  settings.isAutoAdjustExpress = true;
  passFrames(51, 0.02);
  EXPECT_NEAR(the<GlobalVar>().fps, 50, 1) << "the pause doesn't count";

  passFrames(5 * 7, 0.25);
  EXPECT_EQ(notes(), "") << "the first window had too few";
  passFrames(5 * 2, 0.25);
  EXPECT_EQ(notes(), "AutoAdjustExpress 2;MainShowTipIcon 3;");

  settings.isShieldEffect = settings.isShieldAppearance = true;
  passFrames(450, 0.099);
  EXPECT_EQ(notes(), "AutoAdjustExpress 1;");
}

}  // namespace
