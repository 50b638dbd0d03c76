/*
 * Measures a crowd of 200 players, first while their models and extra layers load, then while they
 * walk with a pet each. Crowd writes a small set of scripts, tables and models to a temporary
 * folder and starts the game on it, so the usual loading code runs. The order matters: players
 * come before the pets that name them as owners, and loads are finished before ticks are timed.
 */
#include <fmt/format.h>

#include <stdexcept>

#include "actors/layers/mount.h"
#include "actors/living/pet.h"
#include "actors/player/user_player.h"
#include "bench/bench.h"
#include "bench/stay.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "records/items/tool_util.h"
#include "records/things/us_data.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"
#include "world/registry/thing_util.h"

namespace {
using namespace client;

constexpr int crowdSize = 200;

// The least that the game asks of its scripts. The loop gives UserModel a function for each name
// in the list, and all of them answer false.
constexpr auto crowdScript = R"(
  function Main() end
  Game = {OnDestroy = function() end}
  cfg_new_beast_module = {{module_name = "thing"}}
  UserModel = {}
  for name in ("OnLoad OnClick OnDestroy SetLabelPos IsShield IsShieldAppearance IsShieldFollower SetAction \z
                RefreshFightState RefreshMountState"):gmatch("%a+") do
    UserModel[name] = function() return false end
  end
)";

// A body with 30 bones.
std::string crowdModel() {
  std::string bones;
  // Each bone begins with a comma because it follows the node "name" in the same list of children.
  // Braces are doubled only here, as the rest of the text doesn't go through format.
  for (int i = 0; i < 30; ++i) bones += fmt::format(R"(, {{"name": "bone{}"}})", i);
  return R"({"components": [{"class": "Animator", "clips": {
      "0": {"state": "wait", "length": 1, "loop": true}, "2000": {"state": "sit", "length": 1, "loop": true},
      "1": {"state": "walk", "length": 1, "loop": true}, "2001": {"state": "ride", "length": 1, "loop": true}}}],
    "children": [{"name": "skin", "components": [{"class": "SkinnedMeshRenderer"}]},
                 {"name": "root", "children": [{"name": "name"})" +
         bones + "]}]}";
}

// Real packages and real scripts, on flat ground.
struct Crowd {
  Crowd() {
    // The ids in these tables have to match those that addPlayers gives out: 1 for wing, cloak and
    // spoor, 600 for the mount. The models named in them are the prefabs written below.
    GameFiles content{{"Lua/Game/System/Main.lua", crowdScript}, {"Lua/Base/Nothing.lua", "\n"}};
    const std::pair<const char*, const char*> tables[] = {
        {"common", R"({"speedLimit": 2, "mount_path": "root", "wing_path": "root", "piFeng_path": "root",
                       "xianqi_path": "root", "weapon_back_path": ["root"]})"},
        {"item", R"({"1": {"srcCid": "10001"}})"},
        {"wing", R"({"1": {"srcId": "thing"}})"},
        {"cloak_model", R"({"1": {"model": "thing"}})"},
        {"masterpiece", R"({"1": {"srcId": "thing"}})"},
        {"spoor", R"({"1": {"effectName": "steps"}})"},
        {"mountEvolution", R"({"600": {"titleHigh": 1}})"},
        {"petGrowUp", R"({"aptitude": [0]})"},
        {"effect", "{}"},
        {"bodily", "{}"},
        {"robot", "{}"}};
    for (auto [name, text] : tables) content[fmt::format("Lua/Config/{}.json", name)] = text;
    for (auto* name : {"lang", "errorCode", "toolIcon"}) content[fmt::format("Lua/Config/{}.txt", name)] = "\n";
    for (auto* path : {"Role/10001", "Monster/thing", "Monster/600"}) {
      content[fmt::format("ArtResources/Prefabs/{}.prefab", path)] = crowdModel();
    }
    for (auto* path : {"zuji/steps", "zuji/steps0", "xianqi/xq_01"}) {
      content[fmt::format("ArtResources/Prefabs/FX/{}.prefab", path)] =
          R"({"components": [{"class": "ParticleSystem"}]})";
    }
    // Must come after all files are in the content and before the ground is made, which needs a
    // running game.
    startGame(content, folder);

    Node& ground = the<Scenes>().make();
    ground.layer = 8;
    ground.add<BoxCollider>().size = {1000, 1, 1000};
  }

  void addPlayers() {
    for (int id = 1; id <= crowdSize; ++id) {
      auto data = std::make_shared<UsData>();
      data->kind = AnKind::USER;
      data->roleId = id;
      // One unit apart, in a line from 1 to 200, so no two players start on the same spot.
      data->py = float(id);
      data->spd = 1;
      data->wingId = data->cloakId = data->xianqiId = data->spoorId = 1;
      data->AddEquipData(ToolUtil::PART_WEAPON, "1", false);
      data->SetMountData(600, 0);
      // The pointer is only borrowed, so the players must stay registered as long as the crowd is
      // used.
      players.push_back(&the<ThingUtil>().addUser(data));
    }
  }
  void addPets() {
    for (int id = 1; id <= crowdSize; ++id) {
      auto data = std::make_shared<PetData>();
      // Pets get the ids 201 to 400, clear of the players' 1 to 200. The owner is the player with
      // the same number in the row, so pet 201 belongs to player 1.
      data->roleId = crowdSize + id;
      data->ownerId = id;
      data->appearanceId = 1;
      data->spd = 1;
      the<ThingUtil>().addPet(data);
    }
  }

  // Declared before the stepping, so the files are still there while that is torn down.
  TemporaryFolder folder;
  Stepped stepped;
  std::vector<UserPlayer*> players;
};

const Bench players{
    "players", [] {
      Crowd crowd;
      crowd.addPlayers();
      for (UserPlayer* each : crowd.players) each->LoadModel();
      const auto frames = finishLoads();
      report("200 with six layers appear, longest frame", *std::max_element(frames.begin(), frames.end()), "ms");
      // Tells whether the mounts have really loaded: fewer than 200 means the longest frame was
      // measured with less to do.
      report("of them in the saddle",
             double(std::ranges::count_if(crowd.players, [](auto* each) { return bool(each->ride); })), "");

      crowd.addPets();
      // Waits for the pets' models, so that no loading falls into the timed ticks.
      finishLoads();
      constexpr int ticks = 30;
      auto walk = [] {
        for (int tick = 0; tick < ticks; ++tick) the<FrameTimerManager>().frameHandle();
      };
      for (UserPlayer* each : crowd.players) {
        AnimalPlayer::Path path;
        // A zigzag of 40 legs from where the player stands: 1 to the side and 0.3 up, then 2 and
        // back to 0. It must last through all the ticks below, or standing players would be
        // measured.
        for (int leg = 1; leg <= 40; ++leg) path.push_back(each->currentPoint() + glm::vec2(leg, leg % 2 * 0.3f));
        each->walking(path);
      }
      walk();  // all have set off
      if (!crowd.players.back()->isMove()) throw std::logic_error("the crowd doesn't walk");
      // The time of 30 ticks is divided by 30 and then by 1000, which gives microseconds for one
      // tick of the whole crowd.
      report("a tick of 200 walking with pets", nanoseconds(ticks, walk) / 1000, "µs");
      report("its allocations", double(allocationsIn(walk)) / ticks, "");
    }};

}  // namespace
