/*
 * Sets up a small game in which a given number of identical wolves stand on a grid, ready to
 * fight. The constructor starts the game on files given as text, feeds one AnData per wolf to the
 * registry, and throws unless the last wolf has its model. Measurements then send packets through
 * handle, and can call calmDown between rounds so that each begins alike.
 */
#pragma once
#include <stdexcept>

#include "actors/living/animal_player.h"
#include "bench/stay.h"
#include "net/msg_util.h"
#include "records/things/an_data.h"
#include "records/things/an_kind.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"
#include "world/feed/pushes.h"
#include "world/registry/thing_util.h"

namespace client {

// The times in here steer the measurements: the attack clip calls OnAttack at 0.3, and the fights
// benchmark steps just past that. CanAttack counts its calls in asked, and TakeAsked returns that
// count and sets it back to 0.
inline const GameFiles battleContent{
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
    {"ArtResources/Prefabs/FX/fight/blood.prefab", R"({"components": [{"class": "ParticleSystem"}]})"},
    {"ArtResources/Prefabs/Monster/wolf.prefab", R"({
      "components": [{"class": "Animator", "clips": {
        "0": {"state": "wait", "length": 1, "loop": true},
        "2": {"state": "attack", "length": 0.6,
              "events": [{"time": 0.3, "method": "OnAttack"}, {"time": 0.6, "method": "OnExitAnimation"}]},
        "3": {"state": "injury", "length": 0.3, "events": [{"time": 0.3, "method": "OnExitAnimation"}]}}}],
      "children": [{"name": "skin", "components": [{"class": "SkinnedMeshRenderer", "materials": [{"shader": "Custom/Fur"}]}]},
                   {"name": "root", "children": [{"name": "name"}]}]})"},
};

// Loaded wolves with the ids from 1 on, in rows of 25, one unit apart. `content` holds over `battleContent`.
struct Battle {
  explicit Battle(int wolves, GameFiles content = {}) {
    // insert leaves a key that is already there, which is what gives the caller's files
    // precedence.
    content.insert(battleContent.begin(), battleContent.end());
    startGame(content, folder);
    listenToFightPushes();

    for (int id = 1; id <= wolves; ++id) {
      auto data = std::make_shared<AnData>();
      data->kind = AnKind::MONSTER;
      data->roleId = id;
      data->setCategory("Monster");
      data->setSrcCid("wolf");
      // Wolf 24 stands at (24, 0) and wolf 25 at (0, 1), so the first row has only 24.
      data->px = float(id % 25);
      data->py = float(id / 25);
      the<ThingUtil>().addAnimal(data).LoadModel();
    }
    finishLoads();
    // Ids begin at 1, so the last wolf has the id `wolves`, and at least one wolf is needed.
    if (!the<ThingUtil>().getThingById(wolves)->model()) throw std::runtime_error("the wolves have not loaded");
  }
  static void calmDown() { passFrames(40); }
  static void handle(const char* id, const std::vector<std::string>& packets) {
    for (const std::string& packet : packets) {
      if (!the<MsgUtil>().callFunc(id, ByteCode(packet))) throw std::logic_error("nobody handles the notice");
    }
  }

  TemporaryFolder folder;
  Stepped stepped;
};

}  // namespace client
