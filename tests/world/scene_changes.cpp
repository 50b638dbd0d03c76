#include "records/things/player_data.h"

#include <algorithm>
#include "actors/own/move_util.h"
#include "actors/own/role_player.h"
#include "app/world_entry.h"
#include "core/environment/inlay_files.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/stage/loaded_scenes.h"
#include "paths/map_config.h"
#include "paths/map_data.h"
#include "records/role/fu_ben_util.h"
#include "resources/resource_manager.h"
#include "resources/updates/version_manager.h"
#include "sample/servers/resource_server.h"
#include "tests/sample_folder.h"
#include "tests/small_world.h"
#include "tests/ui/count_nodes.h"
#include "tests/waiting.h"
#include "world/camera/camera_rig.h"
#include "world/camera/passthough_effect.h"
#include "world/game_world.h"
#include "world/registry/thing_util.h"
#include "world/scenes/scene_3d_control.h"

using namespace client;

namespace {

using State = Scene3DControl::State;

class SceneChanges : public SmallWorld {
 protected:
  static constexpr int cave = 10200, bare = 10300, missing = 10400, damaged = 10500;

  SceneChanges() {
    content[table("scene")] = R"({
      "10100": {"exits": [{"id": 10200, "posX": 23, "posY": 21}], "npc": {"7": {"posX": 20, "posY": 21, "dir": 0}}},
      "10200": {"scene": "Cave", "camera": {"far": "45"}}, "10300": {"camera": {"far": "-1"}},
      "10400": {"scene": "Lost"}, "10500": {"scene": "damaged"}})";
    content[table("robot")] = R"({"7": {"name": "Smith", "jid": "wolf"}})";
    content[table("scene_effect")] = R"({"10100": [{"src": "glow", "px": 21, "py": 22}]})";
    content[effect("sceneFX/glow")] = content[effect("sceneFX/chuansongzhen")] = content[effect("spark")];
    content["ArtResources/Scene/Cave.scene"] = flatScene();
    content["ArtResources/Scene/damaged.txt"] = "a package without a scene";
    content["ArtResources/Textures/Map/Lost.png"] =
        readFile(sampleFolder / "content/ArtResources/Textures/Map/meadow.png");
    for (int id : {cave, missing}) addScene(id);
    addScreen();
  }
  void enterListening() {
    enter(R"(function GOpenLuaWindow(param) note(param.winName) end
             function Main() listen("GAME_LeaveMap") listen("GAME_EnterMap") end)");
    notes();
  }
  static State state() { return Scene3DControl::Instance().state(); }
  static Node* groundImage() { return the<Scenes>().find("groundImgMesh"); }
  static GameWorld& world() { return *the<GlobalVar>().gameWorld; }
  // Nodes, jobs, packages and assets.
  static std::vector<size_t> stock() {
    settle();
    ticks(100);  // the ambient effect has been looked at, and the late jobs are over
    finishLoads();
    for (int round = 0; round < 3; ++round) ResourceManager::Instance().UnloadUnusedAssets();
    the<Assets>().sweep();
    ticks(2);
    return {allNodes(), FrameTimerManager::frames().size(), ResourceManager::Instance().resourceManager.nodes().size(),
            the<Assets>().living().size()};
  }
};

TEST_F(SceneChanges, TellTheirStepsAndTheServer) {
  enter(R"(function GOpenLuaWindow(param) note(param.winName) end
           function Main() for _, name in ipairs({"GAME_LeaveMap", "GAME_EnterMap", "GetPartnerInfo", "S_SEALINGGODDATA"}) do listen(name) end end
           MapManager = {IsCrossServer = function() return true end})");
  EXPECT_EQ(notes(), "LoadingWindow;GAME_LeaveMap nil;GetPartnerInfo nil;S_SEALINGGODDATA 2;GAME_EnterMap 10100;");
  EXPECT_TRUE(the<FuBenUtil>().isCrossServer);
  const Ref<AnimalPlayer> wolf = &addMonster(9, start);
  const RolePlayer* hero = &player();

  lua(R"(progress = {}
         listen("GAME_UpdateProgress")
         function GDispatchNotifyToLua(name, body)
           if name ~= "GAME_UpdateProgress" then return note(name, type(body)) end
           if math.type(body) == "integer" then note(body) else progress[#progress + 1] = body end
         end
         PlayerData.getInstance().data.sceneId = 10200
         LuaUtil.SceneChange(10200, true))");
  EXPECT_FALSE(wolf);
  arrive();
  EXPECT_EQ(notes(), "LoadingWindow;GAME_LeaveMap nil;5;48;88;98;GAME_EnterMap string;100;");
  EXPECT_TRUE(lua("return #progress > 0 and progress[1] >= 48 and progress[#progress] <= 88").as<bool>());
  EXPECT_EQ(the<LoadedScenes>().names(), (std::vector<std::string>{"First", "Cave"}));
  EXPECT_EQ(the<LoadedScenes>().activeName(), "Cave");
  EXPECT_EQ(holders("Cave", ResourceType::Scene), 0);
  EXPECT_EQ(the<MapData>().mapId, cave);
  EXPECT_EQ(the<CameraRig>().camera()->farClip, 45);
  EXPECT_EQ(&player(), hero);
  EXPECT_EQ(the<ThingUtil>().things().size(), 1u);
  const auto sent = requests();
  EXPECT_EQ(std::ranges::count(sent, 10400108, &GameServer::Request::id), 1);

  the<TimeManager>().setServerTime(5000);
  EXPECT_EQ(the<GlobalVar>().cur_tick, 5000);
  the<WorldEntry>().ExitScene();
  the<TimeManager>().setServerTime(6000);
  EXPECT_EQ(the<GlobalVar>().cur_tick, 5000) << "only a world follows the server's time";
}

TEST_F(SceneChanges, EndOnceWithoutASceneOrAMap) {
  enterListening();
  changeScene(bare);
  EXPECT_EQ(notes(), "LoadingWindow;GAME_LeaveMap nil;TipsWindow;") << "inside the call";
  arrive();
  EXPECT_EQ(notes(), "GAME_EnterMap 10300;");
  EXPECT_FALSE(groundImage());
  EXPECT_EQ(the<CameraRig>().camera()->farClip, 30);
  EXPECT_EQ(the<MapData>().mapId, bare);
  EXPECT_TRUE(MoveUtil::gotoPoint(start, start + 4.0f, true, true).empty()) << "not on the last scene's map";

  changeScene(damaged);
  arrive();
  EXPECT_EQ(notes(), "LoadingWindow;GAME_LeaveMap nil;TipsWindow;GAME_EnterMap 10500;");
  EXPECT_EQ(state(), State::failed);
}

TEST_F(SceneChanges, ShowTheGroundImageUntilAMissingSceneIsFetched) {
  content["ArtResources/Scene/Lost.scene"] = flatScene();
  enterListening();
  const std::string package = "vhResources/artresources/scene/lost" + the<ResourceCommon>().AB_FILE_SUFFIX;
  writeFile(folder / ("server/" + package), readFile(folder / package));
  std::filesystem::remove(folder / package);
  ResourceServer resources(folder / "server");
  the<Application>().writableFolder = folder / "downloaded";
  the<RuntimeEnvironment>().resServerUrl = resources.url() + "/vhResources";
  the<VersionManager>().serverVersions = VersionInfo{7};
  the<InlayFiles>().known = true;

  auto failToLoad = [&] {
    changeScene(missing);
    arrive();
    finishLoads();
    ticks(3);
    ASSERT_TRUE(groundImage());
  };
  failToLoad();
  EXPECT_EQ(notes(), "LoadingWindow;GAME_LeaveMap nil;TipsWindow;GAME_EnterMap 10400;");
  EXPECT_EQ(groundImage()->scale(), glm::vec3(60, 60, 1));
  EXPECT_EQ(groundImage()->position(), glm::vec3(30, player().avatar()->position().y + 0.03f, 30));
  EXPECT_TRUE(resources.requests().empty()) << "nothing is fetched without the version check";

  the<RuntimeEnvironment>().checkVersion = true;
  changeScene(missing);
  passUntil([] { return state() == State::loaded; });
  arrive();
  EXPECT_EQ(notes(), "LoadingWindow;GAME_LeaveMap nil;TipsWindow;GAME_EnterMap 10400;") << "no second arrival";
  EXPECT_EQ(the<LoadedScenes>().activeName(), "Lost");
  EXPECT_FALSE(groundImage());
  EXPECT_EQ(holders("Map/Lost", ResourceType::Texture), 0);
  EXPECT_NEAR(player().avatar()->position().y, groundY - 0.03f, 0.001f);
}

TEST_F(SceneChanges, LeaveNothingBehindWhereverTheyAreCutShort) {
  enterListening();
  const auto first = stock();
  for (int change = 0; change < 50; ++change) {
    changeScene(std::array{cave, missing, sceneId, damaged, bare}[change % 5]);
    if (change >= 5) finishLoads();
    ticks(change / 5);
    notes();
    changeScene(sceneId);
    arrive();
    ASSERT_EQ(notes(), "LoadingWindow;GAME_LeaveMap nil;GAME_EnterMap 10100;") << change;
    ASSERT_EQ(the<LoadedScenes>().names().size(), 2u);
    ASSERT_FALSE(groundImage());
  }
  EXPECT_EQ(stock(), first);
}

TEST_F(SceneChanges, GiveWayToWhatTheScriptsDoAtAnyStep) {
  enterListening();
  const auto first = stock();
  lua(R"(for _, name in ipairs({"GAME_UpdateProgress", "GAME_RefreshLoadingState", "CloseCollect"}) do listen(name) end
         local function hear(name, body)
           if name == "GAME_EnterMap" then note(body) end
           left = left - 1
           if left == 0 then act() end
         end
         GDispatchNotifyToLua, GOpenLuaWindow, ModelManager.AddModel, ModelManager.RemoveModel = hear, hear, hear, hear)");
  for (const char* act : {"PlayerData.getInstance().data.sceneId = 10200 LuaUtil.SceneChange(10200, true)",
                          "GameManager.Instance:ExitScene()"}) {
    for (int step = 1;; ++step) {
      lua(std::string("left = ... function act() takeNotes() ") + act + " end", {step});
      changeScene(sceneId);
      for (int load = 0; load < 2; ++load) arrive();
      if (lua("return left > 0").as<bool>()) break;
      const bool hasLeft = !the<GlobalVar>().gameWorld;
      ASSERT_EQ(notes(), hasLeft ? "" : "10200;") << step;
      ASSERT_EQ(the<ThingUtil>().things().size(), hasLeft ? 0u : 1u) << step;
      ASSERT_EQ(the<LoadedScenes>().names().back(), hasLeft ? "First" : "Cave") << step;
      role->sceneId = sceneId;
      hasLeft ? the<WorldEntry>().EnterScene() : changeScene(sceneId);
      arrive();
    }
  }
  EXPECT_EQ(the<Log>().failures, 0u);
  EXPECT_EQ(stock(), first);
}

TEST_F(SceneChanges, IntoAQuickDungeonAndOutLoadNothing) {
  enterListening();
  lua("function GDispatchNotifyToLua(name, body) note(name, body, type(body)) end");
  lua("LuaUtil.ChangeQuickFuben(27002) LuaUtil.ChangeQuickFuben(27001)");
  EXPECT_TRUE(the<CameraRig>().camera()->node().get<PassthoughEffect>());
  EXPECT_EQ(the<ThingUtil>().things().size(), 1u);
  ticks(70);
  EXPECT_EQ(notes(), "GAME_LeaveMap nil nil;GAME_LeaveMap nil nil;GAME_EnterMap 27001 number;");
  EXPECT_EQ(state(), State::loaded);

  role->isInQuickFunben = true;
  lua("LuaUtil.ExitQuickFuben(10100)");
  EXPECT_EQ(the<ThingUtil>().things().size(), 3u);
  ticks(45);
  EXPECT_EQ(notes(), "GAME_LeaveMap nil nil;");
  ticks(1);
  EXPECT_EQ(notes(), "GAME_EnterMap 10100 string;");

  changeScene(cave);
  role->isInQuickFunben = true;
  world().changeQuickFuben(27001);
  arrive();
  EXPECT_EQ(the<LoadedScenes>().activeName(), "Cave") << "a running load goes on";
}

TEST_F(SceneChanges, BeginAnewWithEachEntry) {
  enterListening();
  const auto first = stock();
  the<WorldEntry>().EnterScene();
  arrive();
  EXPECT_EQ(stock(), first) << "a second entry without leaving";

  the<WorldEntry>().ExitScene();
  EXPECT_TRUE(
      lua("local all = Quellin.GlobalVar return not (all.gameWorld or all.thingContainer or all.player)").as<bool>());
  EXPECT_FALSE(the<GlobalVar>().mapClickCollider->enabled());
  EXPECT_FALSE(the<Scenes>().find("Thing")->child("effectPos"));
  the<WorldEntry>().EnterScene();
  arrive();
  EXPECT_TRUE(
      lua("local all = Quellin.GlobalVar return all.gameWorld ~= nil and all.thingContainer ~= nil").as<bool>());
  EXPECT_EQ(stock(), first);
}

}  // namespace
