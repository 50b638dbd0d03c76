/*
 * Plays a whole login against a local GameServer, with the client's real scripts, network and
 * scene. Server and client get the same sample content, the client's as a package in a temporary
 * folder. After the scripts are bound, Login.begin starts the connection, and the test then
 * advances network steps or frames until log lines, things or requests show that a stage is
 * reached. Each stage builds on the one before it, so their order matters.
 */
#include <gtest/gtest.h>

#include <algorithm>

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
#include "sample/servers/adventure.h"
#include "sample/servers/game_server.h"
#include "sample_folder.h"
#include "tests/run_script.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"
#include "tests/waiting.h"
#include "world/registry/thing_util.h"

using namespace client;

TEST(SampleLogin, LeadsTheScriptsToTheScene) {
  TemporaryFolder folder;
  GameServer server;
  Stepped stepped;
  server.openWorld(sampleFolder / "content");
  the<Application>().packageStore = folder.path();
  packContent(sampleFolder / "content", folder / "vhResources");
  // Every call to the phone succeeds, whatever its arguments, until the purchase below installs an
  // answer of its own.
  the<PhoneHost>().answer = [](auto&...) { return true; };
  listCommands();
  listScriptClasses();
  ResourceManager::Instance();
  auto& manager = GameManager::Instance();
  manager.Init();
  the<LuaManager>().SecondBind();
  // One frame for each deferred binding and one more, so that they are through before a script is
  // called.
  passFrames(int(the<LuaBinder>().deferred.size()) + 1);
  // Lua assigns by position: Story becomes nil and Hud.show a function that does nothing.
  const char* withoutScreen = "Story, Hud.show = nil, function() end";
  runScript(withoutScreen);
  manager.CallFunction("Login.begin", {"127.0.0.1", server.port()});

  // Run while waiting, because these conditions depend on messages that arrive only when the
  // network is stepped.
  auto network = [] { NetworkManager::Instance().onFixedStep(); };
  waitUntil([] { return the<ScriptLog>().has("Game.OnStart()"); }, network);
  EXPECT_TRUE(the<ScriptLog>().has("You are Wanderer"));
  passUntil([] { return the<ScriptLog>().has("You are in the Meadow"); });

  // Another player rides past.
  auto& things = the<ThingUtil>();
  // The pet's id is the one after its owner's. Once the pet is there, the rider is looked up
  // without a further check.
  waitUntil([&] { return things.get<Pet>(Adventure::courierId + 1); }, network);
  UserPlayer& rider = *things.getUserPlayerById(Adventure::courierId);
  const char* saddle = "600000001/root/saddle/10001/root/back/";
  auto carries = [&](const char* part) { return rider.avatar()->child(std::string(saddle) + part); };
  // Models may turn up some frames after their things, so this waits for weapon, wings and pet in
  // frames of zero length, which move nobody on.
  waitUntil([&] { return carries("weapon_10001") && carries("crane_wings") && rider.pet->model(); },
            [] { passFrames(1, 0); });
  waitUntil([&] { return rider.isMove(); }, network);
  const float from = rider.currentPoint().x;
  passFrames(35);
  EXPECT_GT(std::abs(rider.currentPoint().x - from), 3);
  EXPECT_EQ(rider.animator()->state(), "walk_mounted");
  EXPECT_LT(glm::distance(rider.pet->currentPoint(), rider.currentPoint()), 2);

  constexpr int heartbeat = 10999999;
  // Throws away the requests so far, so that the heartbeat found below was sent after this point.
  server.takeRequests();
  passFrames(3, 1.01);
  waitUntil([&] { return std::ranges::count(server.takeRequests(), heartbeat, &GameServer::Request::id) > 0; });

  // The role that they have made of the gateway's reply can buy something.
  std::string asked;
  // Keeps the text handed to Pay and still lets all other calls succeed. If Pay is not called,
  // asked stays empty and the last check fails.
  the<PhoneHost>().answer = [&](const std::string& method, const PhoneHost::Argument& argument) {
    if (method == "Pay") asked = std::get<std::string>(argument);
    return true;
  };
  the<SDKPlatform>().CUR_PLATFORM = SDKPlatformType::wr;
  manager.CallFunction("Player.buyGold", {60, 6});
  // The text starts with the 6 passed to buyGold, and the name is the one given at login. What
  // follows is left open.
  EXPECT_TRUE(asked.starts_with("6 1 Wanderer 1 ")) << asked;
}
