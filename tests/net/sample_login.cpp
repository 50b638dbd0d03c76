#include <gtest/gtest.h>

#include <thread>

#include "actors/living/pet.h"
#include "actors/player/user_player.h"
#include "app/commands.h"
#include "app/script_classes.h"
#include "core/application/game_manager.h"
#include "core/environment/sdk_platform.h"
#include "core/scripts/lua_binder.h"
#include "core/scripts/lua_manager.h"
#include "engine/device/application.h"
#include "engine/device/phone_host.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/script/script_log.h"
#include "engine/stage/animator.h"
#include "net/network_manager.h"
#include "packing/content_packer.h"
#include "resources/resource_manager.h"
#include "sample/servers/game_server.h"
#include "sample_folder.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"
#include "tests/waiting.h"
#include "world/registry/thing_util.h"

using namespace client;

TEST(SampleLogin, LeadsTheScriptsToTheScene) {
  TemporaryFolder folder;
  GameServer server;
  Stepped stepped;
  the<Application>().packageStore = folder.path();
  packContent(sampleFolder / "content", folder / "vhResources");
  the<PhoneHost>().answer = [](auto&...) { return true; };
  listCommands();
  listScriptClasses();
  ResourceManager::Instance();
  auto& manager = GameManager::Instance();
  manager.Init();
  the<LuaManager>().SecondBind();
  passFrames(int(the<LuaBinder>().deferred.size()) + 1);
  manager.CallFunction("Login.begin", {"127.0.0.1", server.port()});

  auto printed = [](const char* text) {
    for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10); !the<ScriptLog>().has(text);) {
      if (std::chrono::steady_clock::now() > end) return false;
      NetworkManager::Instance().onFixedStep();
      std::this_thread::yield();
    }
    return true;
  };
  EXPECT_TRUE(printed("You are Wanderer"));
  passUntil([] { return the<ScriptLog>().has("You are in the scene 1001"); });
  EXPECT_TRUE(printed("Monster 2 stands at 2"));  // 20 to 29: it walks in real time

  // Another player rides past. No time passes until he sets off, or the trip would go on.
  auto& things = the<ThingUtil>();
  auto network = [] { NetworkManager::Instance().onFixedStep(); };
  waitUntil([&] { return things.get<Pet>(101); }, network);
  UserPlayer& rider = *things.getUserPlayerById(100);
  const char* saddle = "600000001/root/saddle/10001/root/back/";
  auto carries = [&](const char* part) { return rider.avatar()->child(std::string(saddle) + part); };
  waitUntil([&] { return carries("weapon_10001") && carries("crane_wings") && rider.pet->model(); },
            [] { passFrames(1, 0); });
  waitUntil([&] { return rider.isMove(); }, network);
  const float from = rider.currentPoint().x;
  passFrames(35);
  EXPECT_GT(std::abs(rider.currentPoint().x - from), 3);
  EXPECT_EQ(rider.animator()->state(), "walk_mounted");
  EXPECT_LT(glm::distance(rider.pet->currentPoint(), rider.currentPoint()), 2);

  passFrames(3, 1.01);
  EXPECT_TRUE(printed("The server's time is"));

  // The role that they have made of the gateway's reply can buy something.
  std::string asked;
  the<PhoneHost>().answer = [&](const std::string& method, const PhoneHost::Argument& argument) {
    if (method == "Pay") asked = std::get<std::string>(argument);
    return true;
  };
  the<SDKPlatform>().CUR_PLATFORM = SDKPlatformType::wr;
  manager.CallFunction("Player.buyGold", {60, 6});
  EXPECT_TRUE(asked.starts_with("6 1 Wanderer 1 ")) << asked;
}
