#include "tests/small_world.h"

#include <fmt/format.h>

#include "actors/own/role_player.h"
#include "app/world_entry.h"
#include "core/application/game_manager.h"
#include "core/environment/resource_common.h"
#include "core/global_var.h"
#include "core/timers/time_manager.h"
#include "engine/files/files.h"
#include "engine/frame/arrivals.h"
#include "engine/frame/input.h"
#include "engine/frame/time.h"
#include "engine/scenes/node_template.h"
#include "engine/space/camera.h"
#include "engine/urls/url_transport.h"
#include "engine/values/json.h"
#include "messages/core/movement.h"
#include "net/msg_util.h"
#include "net/network_manager.h"
#include "paths/map_data.h"
#include "records/things/player_data.h"
#include "resources/resource_manager.h"
#include "tests/answer_from_disk.h"
#include "tests/client_start.h"
#include "tests/run_script.h"
#include "tests/sample_folder.h"
#include "tests/waiting.h"
#include "ui/skin/my_ui_settings.h"
#include "world/camera/camera_rig.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

constexpr auto prelude = R"(
  function Main() end
  local function nothing() end
  Game = {OnStart = nothing, OnDestroy = nothing}
  GOpenLuaWindow, GCloseLuaWindow = nothing, nothing
  Network = {OnSocket = nothing, OnConnect = nothing, OnDisconnect = nothing}
  ModelManager, ModelSelection, AnimalModel, PlayerModel, DropItemModel, UserModel = {}, {}, {}, {}, {}, {}
  for name in ("OnLoad OnClick OnDestroy SetLabelPos IsShield IsShieldAppearance IsShieldFollower SetAction \z
                RefreshFightState RefreshMountState"):gmatch("%a+") do
    UserModel[name] = nothing
  end

  local noted = ""
  function note(...)
    local words = table.pack(...)
    for i = 1, words.n do words[i] = tostring(words[i]) end
    noted = noted .. table.concat(words, " ") .. ";"
  end
  function takeNotes()
    local all = noted
    noted = ""
    return all
  end
  function listen(name) LuaUtil.AddNotityListener(name) end
  function GDispatchNotifyToLua(name, body) note(name, body) end
)";

std::string blankAtlas(std::initializer_list<const char*> names) {
  Json sprites = Json::map();
  for (const char* name : names) sprites.set(name, Json::list({0, 0, 16, 16}));
  return Json::map({{"sprites", sprites}}).toJson();
}

template <class Data>
std::shared_ptr<Data> living(int kind, int64_t id, glm::vec2 point, std::string name) {
  auto data = std::make_shared<Data>();
  data->kind = kind;
  data->roleId = id;
  data->px = point.x;
  data->py = point.y;
  data->sceneId = the<MapData>().mapId;
  data->hp = data->maxHp = 100;
  data->spd = 1;
  data->setNickname(std::move(name));
  return data;
}

}  // namespace

SmallWorld::SmallWorld() : map(30, std::string(30, '.')) {
  the<UrlTransport>().script = answerFromDisk;
  listAllScriptClasses();  // templates need them too
  role = living<RoleData>(AnKind::PLAYER, ownId, start, "Hero");
  role->sceneId = sceneId;
  for (const char* name : {"common", "effect", "bodily", "robot", "scene", "scene_effect", "skill_lock"})
    content[table(name)] = "{}";
  for (const char* name : {"lang", "errorCode", "toolIcon"}) content[table(name)] = "\n";
  for (const char* path : {"Role/10001", "Monster/wolf", "Monster/500000003", "Monster/801010001"}) {
    content[model(path)] = body();
  }
  content[effect("spark")] = R"({"components": [{"class": "ParticleSystem"}]})";
  content[effect("sceneFX/dianjichutexiao")] = content[effect("spark")];
  content["ArtResources/Scene/field.scene"] = flatScene();
  content["UI/Atlases/iconantlas2.atlas"] = blankAtlas({"shadow", "ui_blood_02_b", "ui_blood_02_f"});
  for (const char* name : {"common", "iconantlas1", "number", "mainview"}) {
    content[fmt::format("UI/Atlases/{}.atlas", name)] = blankAtlas({});
  }
  content["UI/Font/heiti_font.font"] = readFile(sampleFolder / "content/UI/Font/heiti_font.font");
}

std::string SmallWorld::body() {
  std::string clips;
  auto add = [&](std::initializer_list<int> actions, const char* state, std::string_view rest) {
    for (int action : actions) {
      clips +=
          fmt::format(R"({}"{}": {{"state": "{}", "length": 0.6, {}}})", clips.empty() ? "" : ",", action, state, rest);
    }
  };
  const std::string loops = R"("loop": true)", exit = R"({"time": 0.6, "method": "OnExitAnimation"})";
  const std::string ends = R"("events": [)" + exit + "]";
  add({0, 2000, 4000}, "wait", loops);
  add({1, 2001, 3001, 4001}, "walk", loops);
  add({2, 2002, 3002, 4002}, "attack", R"("events": [{"time": 0.3, "method": "OnAttack"}, )" + exit + "]");
  add({3}, "injury", ends);
  add({4, 2004, 3004, 4004, 5004}, "dead", ends);
  add({5, 2005, 3005, 4005}, "jump", loops);
  add({6}, "rush", loops);
  add({7}, "collect", loops);
  return R"({"components": [{"class": "Animator", "clips": {)" + clips + R"(}}], "children": [
    {"name": "skin", "components": [{"class": "SkinnedMeshRenderer"}]},
    {"name": "root", "children": [{"name": "name", "position": [0, 2, 0]}, {"name": "hand", "position": [0.4, 1, 0]}]}]})";
}

std::string SmallWorld::flatScene() {
  return R"({"children": [{"name": "Scene", "children": [{"name": "effect"},
    {"name": "ground", "layer": 8, "position": [0, )" +
         std::to_string(groundY + 0.5f) +
         R"(, 0], "components": [{"class": "BoxCollider", "size": [1000, 1, 1000]}]}]}]})";
}

// ---- entering

void SmallWorld::addScene(int id) {
  const std::string key = std::to_string(id);
  Json scenes = Json::parse(content[table("scene")]);
  if (scenes[key].isNull()) scenes.set(key, Json::map());
  if (Json row = scenes[key]; row["scene"].isNull()) row.set("scene", "field");
  content[table("scene")] = scenes.toJson();
  content.emplace("Mpt/" + key + ".mpt", sample::mapFile(map));
}

void SmallWorld::addScreen() {
  NodeTemplate::from(Json::parse(readFile(sampleFolder / "built-in/MainUIRoot.prefab"))).make();
}

void SmallWorld::enter(const std::string& script) {
  install(script);
  addCameraRig();
  GameManager::Instance().Init();
  the<MyUISettings>().LoadCommonRes();
  finishLoads();
  connect();

  the<PlayerData>().data = role;
  the<WorldEntry>().EnterScene();
  arrive();
  the<TimeManager>().refreshServerTime = nullptr;  // heartbeats come in real time: tests set the server's clock
  settle();
  requests();
}

void SmallWorld::install(const std::string& script) {
  content["Lua/Game/System/Main.lua"] = prelude + script;
  content["Lua/Base/Nothing.lua"] = "\n";
  addScene(role->sceneId);
  installGame(content, folder);
}

void SmallWorld::connect() {
  // Ten seconds of game time take milliseconds, in which the server's thread need not answer: that is no silence.
  the<Arrivals>().add([] { NetworkManager::Instance().forgetHeartbeat(); });
  NetworkManager::Instance().SendConnect("127.0.0.1", server.port());
  waitUntil([&] { return server.visits() > 0; });
}

// ---- in the world

RolePlayer& SmallWorld::player() { return *the<GlobalVar>().player; }

std::shared_ptr<AnData> SmallWorld::monsterData(int64_t id, glm::vec2 point) {
  auto data = living<AnData>(AnKind::MONSTER, id, point, "Wolf");
  data->cid = "wolf";
  return data;
}

std::shared_ptr<UsData> SmallWorld::userData(int64_t id, glm::vec2 point) {
  return living<UsData>(AnKind::USER, id, point, "Guest");
}

AnimalPlayer& SmallWorld::addMonster(int64_t id, glm::vec2 point) {
  return the<ThingUtil>().addAnimal(monsterData(id, point));
}

UserPlayer& SmallWorld::addUser(int64_t id, glm::vec2 point) { return the<ThingUtil>().addUser(userData(id, point)); }

void SmallWorld::useAnotherResourceRoot() {
  std::filesystem::create_directory_symlink(folder / "vhResources", folder / "other");
  the<ResourceCommon>().RES_DIR_NAME = "other";
}

void SmallWorld::changeScene(int id) {
  role->sceneId = id;
  the<GlobalVar>().gameWorld->sceneChange(id, true);
}

void SmallWorld::arrive() {
  finishLoads();
  ticks(8);
}

void SmallWorld::tap(glm::vec2 point, float height) {
  for (const auto phase : {Touch::began, Touch::lifted}) the<Input>().touch(phase, onScreen(point, height));
  ticks(2);
}

void SmallWorld::ticks(int count) { passFrames(count, the<Time>().fixedStep); }

void SmallWorld::settle() {
  ticks(3 * 13 + 1);
  finishLoads();
}

// Packages open in real time. Frames without game time keep the number of ticks the same in every run.
void SmallWorld::finishLoads() {
  auto nothingWaits = [] {
    const auto& packages = ResourceManager::Instance().resourceManager.nodes();
    return std::all_of(packages.begin(), packages.end(), [](auto& each) { return each.second->waiting.empty(); });
  };
  waitUntil(nothingWaits, [] { passFrames(1, 0); });
}

Value SmallWorld::lua(const std::string& code, const Value::List& arguments) { return runScript(code, arguments); }

std::string SmallWorld::notes() { return lua("return takeNotes()").as<std::string>(); }

int SmallWorld::holders(const std::string& path, ResourceType type) {
  const auto* package =
      ResourceManager::Instance().resourceManager.find(ResourceManager::GetAssetPathByType(path, type));
  return package ? package->requests : 0;
}

glm::vec2 SmallWorld::onScreen(glm::vec2 point, float height) {
  return the<CameraRig>().camera()->worldToScreen({point.x, groundY - height, point.y});
}

// ---- the server. Each way a marker follows the frames: when it has arrived, they have. No time passes.

void SmallWorld::push(int id, const std::string& body, int errorCode) {
  constexpr int marker = 89999999;
  const std::string key = std::to_string(marker);
  auto& network = NetworkManager::Instance();
  the<MsgUtil>().addEventListener(key, [key](const ByteCode&) { the<MsgUtil>().removeEventListener(key); });
  server.sendToAll(GameServer::frame(id, errorCode, body) + GameServer::frame(marker));
  // Handling the message may also end the world with all handlers, or the connection.
  waitUntil([&] { return !the<MsgUtil>().handlers().contains(key) || !network.GetConnection()->isConnect(); },
            [&] { network.onFixedStep(); });
  the<MsgUtil>().removeEventListener(key);
}

std::vector<GameServer::Request> SmallWorld::requests() {
  constexpr int heartbeat = 10999999;
  const Proto10400120 marker{.angle = -12345};
  const std::string markerBody = ProtoFactory::serialize(marker);
  NetworkManager::Instance().GetConnection("MainConnection")->sendMsg(marker);
  std::vector<GameServer::Request> all;
  bool complete = false;
  waitUntil([&] {
    for (auto& each : server.takeRequests()) {
      if (each.id == Proto10400120::protoClass.id() && each.body == markerBody) {
        complete = true;
      } else if (each.id != heartbeat) {
        all.push_back(std::move(each));
      }
    }
    return complete;
  });
  return all;
}

}  // namespace client
