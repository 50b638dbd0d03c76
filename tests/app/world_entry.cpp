#include "app/world_entry.h"

#include <stdexcept>

#include <gtest/gtest.h>

#include "actors/own/role_player.h"
#include "app/commands.h"
#include "core/application/game_manager.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "engine/clock.h"
#include "engine/device/phone_host.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "net/msg_util.h"
#include "net/network_manager.h"
#include "records/role/fu_ben_util.h"
#include "records/things/player_data.h"
#include "sample/servers/game_server.h"
#include "tests/small_world.h"
#include "tests/stepping.h"
#include "ui/data_utils.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/popup.h"
#include "ui/windows/popup_util.h"
#include "waiting.h"

using namespace client;

namespace {

// A stay ends from inside one of its own timer jobs. The next begins like the first.
TEST(WorldEntry, LeavesNothingBehind) {
  GameServer server;
  std::string told;
  int seconds = 0, jobs = 0, packets = 0;
  Callback<void()> onStart;
  Stepped stepped;
  the<PhoneHost>().answer = [](auto&...) { return true; };
  GameManager::Instance().CallFunction = [&](const std::string& name, const Value::List&) {
    told += name + " ";
    if (name == "Game.OnStart") onStart();
    return Value::List();
  };
  NetworkManager::Instance().SendConnect("127.0.0.1", server.port());
  passFrames(5);
  the<PlayerData>().data = std::make_shared<RoleData>();
  auto& entry = the<WorldEntry>();
  onStart = [&] {
    the<MainWinUtil>().OpenFunction("bag", true);
    the<FuBenUtil>().fuBenId = 5;
    the<TimeManager>().add([&] { ++seconds; });
    the<MsgUtil>().addEventListener("1", [&](const ByteCode&) { ++packets; });
    FrameTimerManager::getInstance("default").add(0, 0, [&] { ++jobs; });
    FrameTimerManager::getInstance("default").add(3, 1, [&] { entry.ExitScene(); });
  };
  for (int stay = 1; stay <= 3; ++stay) {
    told.clear();
    server.takeRequests();
    jobs = 0;
    entry.EnterScene();
    passFrames(20);
    EXPECT_GT(jobs, 0);
    EXPECT_LT(jobs, 6) << "ended with the world";
    EXPECT_EQ(told, "Game.OnStart Game.OnDestroy ");
    EXPECT_FALSE(the<MsgUtil>().callFunc("1", ByteCode()));
    the<TimeManager>().update();
    EXPECT_EQ(seconds, 0);
    EXPECT_TRUE(the<MainWinUtil>().functionOpenDic.empty());
    EXPECT_EQ(the<FuBenUtil>().fuBenId, 0);
  }

  told.clear();
  the<AppFacade>().tellScripts = [&](auto&&...) { entry.ExitScene(); };
  entry.EnterScene();
  EXPECT_EQ(told, "Game.OnDestroy ") << "who has left on the way in does not arrive";
  EXPECT_FALSE(the<GlobalVar>().coolManager);

  the<AppFacade>().tellScripts = [](auto&&...) { throw std::runtime_error("this entry fails"); };
  entry.EnterScene();
  server.takeRequests();
  std::vector<GameServer::Request> requests;
  passUntil([&] { return !(requests = server.takeRequests()).empty(); });
  EXPECT_EQ(requests[0].id, 10999999) << "the heartbeat goes on";
}

TEST(WorldEntry, StopsAtAFailureOnlyOnTheWayIn) {
  struct Stubborn : Popup {
    void close() override { throw std::runtime_error("this window stays"); }
  };
  std::string told;
  Stepped stepped;
  the<PhoneHost>().answer = [](auto&...) { return true; };
  GameManager::Instance().CallFunction = [&](const std::string& name, const Value::List&) {
    told += name + " ";
    return Value::List();
  };
  the<WorldEntry>().EnterScene();
  EXPECT_EQ(told, "") << "without a role there is no scene to enter";

  the<PopupUtil>().openWinNameList.emplace_back(&the<Scenes>().make().add<Stubborn>().node());
  the<FuBenUtil>().fuBenId = 5;
  the<WorldEntry>().ExitScene();
  EXPECT_TRUE(the<Log>().has("this window stays"));
  EXPECT_EQ(the<FuBenUtil>().fuBenId, 0);
  EXPECT_EQ(told, "Game.OnDestroy ");
}

TEST(WorldEntry, EndsWhatAnEarlierEntryBegan) {
  struct Speaker : Proxy {
    Speaker(std::string& log, int number) : Proxy("Speaker"), log(log), number(std::to_string(number)) {
      the<MsgUtil>().addEventListener("7", MsgUtil::Handler::to<&Speaker::hear>(this));
    }
    ~Speaker() override { log += "-" + number + " "; }
    void hear(const ByteCode&) { log += number + " "; }
    std::string& log;
    std::string number;
  };
  std::string log;
  int speakers = 0;
  Stepped stepped;
  listCommands();
  the<PhoneHost>().answer = [](auto&...) { return true; };
  GameManager::Instance().CallFunction = [](auto&...) { return Value::List(); };
  the<PlayerData>().data = std::make_shared<RoleData>();
  auto& entry = the<WorldEntry>();
  for (int time = 0; time < 2; ++time) {
    entry.EnterScene();
    AppFacade::Instance().RegisterProxy(std::make_unique<Speaker>(log, ++speakers));
    auto& coolDowns = *the<GlobalVar>().coolManager;
    coolDowns.registerCoolDown([&](const std::string&, int, int, int) { log += "cooling "; });
    coolDowns.startCoolDown("potion", 10, 10);
    passFrames();
    the<MsgUtil>().callFunc("7", ByteCode());
    the<Clock>().advance(1);
    the<TimeManager>().update();
  }
  EXPECT_EQ(log, "cooling 1 cooling cooling -1 2 cooling ");
  entry.ExitScene();
  EXPECT_FALSE(the<GlobalVar>().coolManager);
}

class WorldEntryByScripts : public SmallWorld {
 protected:
  WorldEntryByScripts() {
    enter(R"(function Enter() GameManager.Instance:EnterScene() end
             function Exit() GameManager.Instance:ExitScene() end
             function Game.OnStart() note("in") end
             function Game.OnDestroy() note("out") end
             function once(owner, name, answer)
               local usual = owner[name]
               owner[name] = function()
                 owner[name] = usual
                 if usual then usual() end
                 answer()
               end
             end)");
  }

  static bool isPlayable() {
    arrive();
    const auto& global = the<GlobalVar>();
    return global.gameWorld && global.player && global.fight;
  }
};

TEST_F(WorldEntryByScripts, FollowsTheLastCallThatAHookMadeOnTheWay) {
  const std::pair<const char*, std::string_view> cases[]{
      {"once(ModelManager, 'RemoveAllModel', Enter) Exit()", "out;in;"},
      {"once(ModelManager, 'RemoveAllModel', function() Enter() Exit() end) Exit()", "out;"},
      {"once(Game, 'OnDestroy', Enter) Exit()", "out;in;"},
      {"once(Game, 'OnDestroy', Exit) Exit()", "out;"},
      {"once(_G, 'GOpenLuaWindow', Exit) Enter()", "out;"},
      {"once(_G, 'GOpenLuaWindow', Enter) Enter()", "in;"},
      {"once(_G, 'GOpenLuaWindow', function() Exit() Enter() end) Enter()", "out;in;"},
  };
  for (auto [script, told] : cases) {
    lua("Enter() takeNotes()");
    lua(script);
    EXPECT_EQ(notes(), told) << script;
    EXPECT_EQ(isPlayable(), told.ends_with("in;")) << script;
  }
}

TEST_F(WorldEntryByScripts, LeavesNoOwnPlayerForTheNextStay) {
  for (const char* script :
       {"once(ModelManager, 'RemoveAllModel', Quellin.RolePlayer.getInstance)", "Quellin.GlobalVar.player = nil"}) {
    lua(script);
    lua("Exit()");
    EXPECT_FALSE(the<GlobalVar>().player) << script;
    lua("Enter()");
    EXPECT_TRUE(isPlayable()) << script;
  }
}

TEST_F(WorldEntryByScripts, LeavesNoNodeBehindWhateverAHookDoes) {
  lua(R"(function AddWolf()
           local data = AnData.New()
           data.roleId, data.cid = 9, "wolf"
           ThingUtil.addAnimal(data):LoadModel()
         end)");
  for (const char* script :
       {"once(AnimalModel, 'OnDestroy', Exit) Exit()", "once(AnimalModel, 'OnDestroy', AddWolf) Exit()",
        "Exit() listen('MAIN_ShowCamera') GDispatchNotifyToLua = Exit Enter()"}) {
    lua("Enter()");
    arrive();
    for (int id : {7, 8}) addMonster(id, start);
    settle();
    lua(script);
    settle();
    EXPECT_TRUE(DataUtils::getThingGo().children().empty()) << script;
  }
}

}  // namespace
