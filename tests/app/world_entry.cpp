#include "app/world_entry.h"

#include <gtest/gtest.h>

#include <chrono>
#include <stdexcept>
#include <thread>

#include "app/commands.h"
#include "core/application/game_manager.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "engine/clock.h"
#include "engine/device/phone_host.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "net/msg_util.h"
#include "net/network_manager.h"
#include "sample/servers/game_server.h"
#include "tests/stepping.h"

using namespace client;

namespace {

// A stay ends from inside one of its own timer jobs, and one room fails to clean up. The next begins like the first.
TEST(WorldEntry, LeavesNothingBehind) {
  GameServer server;
  std::string told;
  int seconds = 0, jobs = 0, packets = 0;
  Stepped stepped;
  the<PhoneHost>().answer = [](auto&...) { return true; };
  GameManager::Instance().CallFunction = [&](const std::string& name, const Value::List&) {
    told += name + " ";
    return Value::List();
  };
  NetworkManager::Instance().SendConnect("127.0.0.1", server.port());
  passFrames(5);
  auto& entry = the<WorldEntry>();
  entry.entering.initWorld = [&] {
    the<TimeManager>().add([&] { ++seconds; });
    the<MsgUtil>().addEventListener("1", [&](const ByteCode&) { ++packets; });
    FrameTimerManager::getInstance("default").add(0, 0, [&] { ++jobs; });
    FrameTimerManager::getInstance("default").add(3, 1, [&] { entry.ExitScene(); });
  };
  entry.leaving.destroyWorld = [] { throw std::runtime_error("the world hangs on"); };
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
    EXPECT_EQ(the<Log>().count("the world hangs on"), size_t(stay));
  }

  entry.entering.initWorld = {};
  entry.EnterScene();
  server.takeRequests();
  std::vector<GameServer::Request> requests;
  for (; requests.empty(); requests = server.takeRequests()) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    passFrames();
  }
  EXPECT_EQ(requests[0].id, 10999999) << "the heartbeat goes on";
  entry.entering.initWorld = [] { throw std::runtime_error("no map"); };
  told.clear();
  entry.EnterScene();
  EXPECT_EQ(told, "") << "a world that is not there has not been entered";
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
  auto& entry = the<WorldEntry>();
  entry.entering.initStyle = entry.entering.initMainWin = {};
  entry.entering.makeProxies.emplace_back([&] { return std::make_unique<Speaker>(log, ++speakers); });
  for (int time = 0; time < 2; ++time) {
    entry.EnterScene();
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

}  // namespace
