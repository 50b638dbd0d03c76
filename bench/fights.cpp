#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "actors/data/player_data.h"
#include "actors/living/animal_player.h"
#include "app/script_classes.h"
#include "bench/bench.h"
#include "combat/fights/attack_vo.h"
#include "combat/fights/fight_control.h"
#include "combat/fights/fight_play.h"
#include "core/application/game_manager.h"
#include "core/scripts/lua_binder.h"
#include "core/scripts/scripts.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "messages/core/combat.h"
#include "packing/content_packer.h"
#include "resources/resource_manager.h"
#include "sample/servers/game_server.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"
#include "world/feed/pushes.h"
#include "world/registry/thing_util.h"

namespace {
using namespace client;

constexpr int bite = 409000001, targetsOfAnAttack = 20;

const std::pair<const char*, const char*> battleContent[]{
    {"Lua/Game/System/Main.lua", R"(
      local asked = 0
      function Main() end
      function TakeAsked() local count = asked asked = 0 return count end
      FightControl = {CanAttack = function(it) asked = asked + 1 return it.data.kind == 2 end})"},
    {"Lua/Base/Nothing.lua", "\n"},
    {"Lua/Config/lang.json", "\n"},
    {"Lua/Config/errorCode.json", "\n"},
    {"Lua/Config/toolIcon.json", "\n"},
    {"Lua/Config/common.json", "{}"},
    {"Lua/Config/bodily.json", "{}"},
    {"Lua/Config/effect.json", R"({"blood": {"time": 10}})"},
    {"Lua/Config/monster_skill.json", R"({"409000001": {"injuryEffect": ["blood"]}})"},
    {"ArtResources/Shader/hit.shader", R"({"name": "Custom/Custom_shouji"})"},
    {"ArtResources/Shader/fur.shader", R"({"name": "Custom/Fur"})"},
    {"ArtResources/Prefabs/FX/blood.prefab", R"({"components": [{"class": "ParticleSystem"}]})"},
    {"ArtResources/Prefabs/Monster/wolf.prefab", R"({
      "components": [{"class": "Animator", "clips": {
        "0": {"state": "wait", "length": 1, "loop": true},
        "2": {"state": "attack", "length": 0.6,
              "events": [{"time": 0.3, "method": "OnAttack"}, {"time": 0.6, "method": "OnExitAnimation"}]},
        "3": {"state": "injury", "length": 0.3, "events": [{"time": 0.3, "method": "OnExitAnimation"}]}}}],
      "children": [{"name": "skin", "components": [{"class": "SkinnedMeshRenderer", "materials": [{"shader": "Custom/Fur"}]}]},
                   {"name": "root", "children": [{"name": "name"}]}]})"},
};

// Loaded wolves with the ids from 1 on, in rows of 25, one unit apart.
struct Battle {
  explicit Battle(int wolves) {
    for (auto [path, text] : battleContent) writeFile(folder / fmt::format("content/{}", path), text);
    packContent(folder / "content", folder / "vhResources");
    the<Application>().packageStore = folder.path();
    listScriptClasses();
    auto& binder = the<LuaBinder>();
    for (auto& binding : std::exchange(binder.deferred, {})) binder.immediate.push_back(binding);
    ResourceManager::Instance();
    GameManager::Instance().Init();
    listenToFightPushes();

    for (int id = 1; id <= wolves; ++id) {
      auto data = std::make_shared<AnData>();
      data->kind = AnKind::MONSTER;
      data->roleId = id;
      data->setCategory("Monster");
      data->setSrcCid("wolf");
      data->px = float(id % 25);
      data->py = float(id / 25);
      the<ThingUtil>().addAnimal(data).LoadModel();
    }
    const ThingPlayer& last = *the<ThingUtil>().getThingById(wolves);
    while (last.isLoading()) passFrames();
    if (!last.model()) throw std::runtime_error("the wolves have not loaded");
  }
  static void calmDown() { passFrames(40); }

  TemporaryFolder folder;
  Stepped stepped;
};

// Each wolf is bitten by two of the first 30.
void measureNotices() {
  constexpr int wolves = 300, attackers = 30;
  Battle battle(wolves);
  std::vector<std::string> bodies;
  for (int fighter = 1; fighter <= attackers; ++fighter) {
    Proto80400201 notice{.fighter_id = fighter, .skill_id = bite};
    for (int i = 0; i < targetsOfAnAttack; ++i)
      notice.target_list.push_back({(fighter * targetsOfAnAttack + i) % wolves + 1});
    bodies.push_back(GameServer::frame(80400201, 0, ProtoFactory::serialize(notice)).substr(4));
  }
  auto handleNotices = [&] {
    for (const std::string& packet : bodies) the<MsgUtil>().callFunc("80400201", ByteCode(packet));
  };
  auto step = [] { the<FrameTimerManager>().frameHandle(); };

  const double ofNotices = nanoseconds(1, Battle::calmDown, [&] { handleNotices(), step(); });
  auto untilTheHits = [&] {
    Battle::calmDown();
    handleNotices();
    passFrames(1, 0.31);
  };
  const double ofHits = nanoseconds(1, untilTheHits, step);
  compare("300 actors: the step with 30 notices", ofNotices / 1e6, "the aim", 2, "ms");
  compare("300 actors: the step with their 600 hits", ofHits / 1e6, "the aim", 2, "ms");
}

double nanosecondsOfAHit(int wolves) {
  constexpr int victims = 80;
  Battle battle(wolves);
  const auto vo = std::make_shared<AttackVO>();
  vo->attackId = 1;
  vo->skillId = bite;
  for (int id = 2; id < 2 + victims; ++id) vo->targets.push_back(id);
  return nanoseconds(victims, Battle::calmDown, [&] { FightPlay::playOtherAttacked(vo); });
}

void measureAreaSearch() {
  Battle battle(500);
  auto search = [] { keep(FightControl::getAttacksByRange({12, 10}, 2, FightControl::getAttackKinds())); };
  search();
  report("asked about, of 500 with 13 in reach", Scripts::ask<int>("TakeAsked"), "objects");
  report("that search", nanoseconds(1, search) / 1000, "µs");
}

const Bench fights{"fights", [] {
                     measureNotices();
                     const double amongFew = nanosecondsOfAHit(100);
                     compare("a hit among 2,000 actors", nanosecondsOfAHit(2000), "among 100", amongFew);
                     measureAreaSearch();
                   }};

}  // namespace
