#include <fmt/format.h>

#include <chrono>
#include <random>
#include <stdexcept>

#include "actors/data/player_data.h"
#include "actors/living/role_player.h"
#include "actors/model/utils.h"
#include "actors/paths/move_util.h"
#include "app/commands.h"
#include "app/script_classes.h"
#include "app/world_entry.h"
#include "bench/bench.h"
#include "core/application/game_manager.h"
#include "core/global_var.h"
#include "engine/clock.h"
#include "engine/device/application.h"
#include "engine/device/phone_host.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/loop/main_loop.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "net/network_manager.h"
#include "packing/content_packer.h"
#include "resources/resource_manager.h"
#include "sample/packages/map_file.h"
#include "sample/servers/game_server.h"
#include "tests/temporary_folder.h"
#include "world/camera/camera_control.h"
#include "world/game_world.h"

namespace {
using namespace client;

constexpr auto scripts = R"(
  function Main() end
  local nothing = {__index = function() return function() end end}
  for _, name in ipairs {"Game", "Network", "UserModel", "PlayerModel", "ModelManager"} do
    _G[name] = setmetatable({}, nothing)
  end)";

void installGameOn(const sample::MapPicture& map, const TemporaryFolder& folder) {
  const std::pair<std::string, std::string> content[]{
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
  for (const auto& [path, bytes] : content) writeFile(folder / ("content/" + path), bytes);
  packContent(folder / "content", folder / "vhResources");
  the<Application>().packageStore = folder.path();
  the<PhoneHost>().answer = [](auto&...) { return true; };
  listCommands();
  listScriptClasses();
  ResourceManager::Instance();
  GameManager::Instance().Init();
}

RolePlayer& enterWorldOf(const GameServer& server) {
  Node& pivot = the<Scenes>().make("camRoot").addChild("camRoot2");
  pivot.setPosition({0, -7, 7.789f});
  pivot.setAngles({320, 180, 180});
  pivot.addChild("Main Camera").add<Camera>().isMain = true;
  NetworkManager::Instance().SendConnect("127.0.0.1", server.port());

  auto& role = *(the<PlayerData>().data = std::make_shared<RoleData>());
  role.kind = AnKind::PLAYER;
  role.roleId = role.sceneId = role.hp = role.maxHp = 1;
  the<WorldEntry>().EnterScene();
  const auto giveUp = std::chrono::steady_clock::now() + std::chrono::seconds(30);
  while (!MoveUtil::canMove()) {
    if (std::chrono::steady_clock::now() > giveUp) throw std::runtime_error("the player doesn't arrive in the world");
    the<MainLoop>().frame();
  }
  return *the<GlobalVar>().player;
}

// Taps all over the screen, by a player that stands all over the map.
void measureTaps(std::string_view name, const sample::MapPicture& map) {
  TemporaryFolder folder;
  GameServer server;
  Services services;
  the<Log>().enabled = false;  // most of a game is missing
  installGameOn(map, folder);
  RolePlayer& player = enterWorldOf(server);

  const auto triangles = sample::triangles(map);
  std::minstd_rand random;
  double taps = 0, searches = 0;
  int count = 0;
  while (count < 300) {
    const auto& [a, b, c] = triangles[random() % triangles.size()].corners;
    const glm::vec2 from = glm::vec2(a[0] + b[0] + c[0], a[1] + b[1] + c[1]) / 90.0f;
    auto stand = [&] {
      player.setTitlePoint(from.x, from.y, true);
      CameraControl::Instance()->MoveToFollowTarget();
    };
    stand();
    const glm::vec2 finger{random() % 1136, random() % 640};
    const auto ground = Utils::GetGroundByScreenPoint(finger, 100);
    if (!ground) continue;
    const double tap = nanoseconds(1000, stand, [&] { the<GlobalVar>().gameWorld->onClick(finger); });
    if (!player.isMove()) continue;
    ++count;
    taps += tap;
    searches += nanoseconds(1000, [&] { keep(MoveUtil::gotoPoint(from, {ground->x, ground->z}, true, true)); });
  }
  compare(fmt::format("{}, {} triangles: tap to first report", name, triangles.size()), taps / count,
          "the path search alone", searches / count, "µs");
}

const Bench ownPlayer{"own_player", [] {
                        measureTaps("open field", sample::openField(88));
                        measureTaps("rooms", sample::rooms(98));
                        measureTaps("maze", sample::maze(123));
                      }};

}  // namespace
