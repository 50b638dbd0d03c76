/*
 * Brings a client up to the point where a bench can work in it. Packages are installed and the
 * game started first; then the player can be sent into the world of a local server, and open loads
 * can be run to their end. Entering relies on a game that has already been started, since it
 * drives the main loop until the player can move.
 */
#include "bench/stay.h"

#include <chrono>
#include <stdexcept>

#include "actors/own/move_util.h"
#include "app/world_entry.h"
#include "bench/bench.h"
#include "core/application/game_manager.h"
#include "core/global_var.h"
#include "engine/clock.h"
#include "engine/loop/main_loop.h"
#include "net/network_manager.h"
#include "records/things/player_data.h"
#include "resources/resource_manager.h"
#include "tests/stepping.h"

using namespace client;

constexpr auto scripts = R"(
  function Main() end
  local nothing = {__index = function() return function() end end}
  for _, name in ipairs {"Game", "Network", "UserModel", "PlayerModel", "ModelManager"} do
    _G[name] = setmetatable({}, nothing)
  end)";

void startGame(const GameFiles& files, const TemporaryFolder& folder) {
  listAllScriptClasses();
  installGame(files, folder);
  GameManager::Instance().Init();
}

std::vector<double> finishLoads() {
  const auto& packages = ResourceManager::Instance().resourceManager.nodes();
  std::vector<double> frames;
  // One frame passes before the first look, so the result has at least one entry even when nothing
  // was waiting.
  do {
    frames.push_back(millisecondsOf([] { passFrames(1, 0); }));
  } while (std::any_of(packages.begin(), packages.end(), [](auto& each) { return !each.second->waiting.empty(); }));
  return frames;
}

void startGameOn(const sample::MapPicture& map, const TemporaryFolder& folder) {
  // Just enough files for one scene: scene.json gives id 1 the scene "field", and Mpt/1.mpt is its
  // map. Another sceneId in enterWorldOf would need entries of its own here. The wide box on layer
  // 8 is the ground.
  const GameFiles content{
      {"Lua/Game/System/Main.lua", scripts},
      {"Lua/Base/Nothing.lua", "\n"},
      {"Lua/Config/scene.json", R"({"1": {"scene": "field"}})"},
      {"Lua/Config/common.json", "{}"},
      {"Lua/Config/lang.json", "\n"},
      {"Lua/Config/errorCode.json", "\n"},
      {"Lua/Config/toolIcon.json", "\n"},
      {"Lua/Config/scene_effect.json", "{}"},
      {"Mpt/1.mpt", sample::mapFile(map)},
      {"ArtResources/Prefabs/FX/sceneFX/dianjichutexiao.prefab", "{}"},
      {"ArtResources/Prefabs/Role/10001.prefab", R"({"components": [{"class": "Animator"}]})"},
      {"ArtResources/Scene/field.scene", R"({"children": [{"name": "Scene", "layer": 8, "position": [0, 0.5, 0],
                                             "components": [{"class": "BoxCollider", "size": [1000, 1, 1000]}]}]})"},
  };
  startGame(content, folder);
}

RolePlayer& enterWorldOf(const GameServer& server, int sceneId, glm::vec2 place) {
  addCameraRig();
  NetworkManager::Instance().SendConnect("127.0.0.1", server.port());

  // The role is filled in by hand instead of coming from the server, and before EnterScene is
  // called. Health of 1 out of 1 makes it a living one.
  auto& role = *(the<PlayerData>().data = std::make_shared<RoleData>());
  role.kind = AnKind::PLAYER;
  role.roleId = role.hp = role.maxHp = 1;
  role.sceneId = sceneId;
  role.px = place.x;
  role.py = place.y;
  the<WorldEntry>().EnterScene();
  // The limit is real time, because the game's own clock moves only by the 0.001 that each turn of
  // the loop adds. Thirty seconds without arrival end in an exception rather than an endless wait.
  const auto giveUp = std::chrono::steady_clock::now() + std::chrono::seconds(30);
  while (!MoveUtil::canMove()) {
    if (std::chrono::steady_clock::now() > giveUp) throw std::runtime_error("the player doesn't arrive in the world");
    the<Clock>().advance(0.001);
    the<MainLoop>().frame();
  }
  return *the<GlobalVar>().player;
}
