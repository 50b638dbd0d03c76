/*
 * Measures three costs of effects and buffs in a battle of 300 wolves: taking effects from the
 * manager and giving them back, moving projectiles, and handling buff lists. Each measurement
 * builds its own battle, in which each effect has been loaded and disposed once, so that first
 * loads stay out of the figures.
 */
#include <fmt/format.h>

#include <deque>
#include <vector>

#include "bench/battle.h"
#include "bench/bench.h"
#include "combat/effects/effect_manager.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/node.h"
#include "messages/core/combat.h"
#include "records/fights/attack_vo.h"

namespace {
using namespace client;

constexpr int effectIds = 50, carriers = 300;

// A battle with the effects 1 to 50, which hang on their carriers. Their models have loaded.
struct BattleWithEffects : Battle {
  // content is static because it runs before the base and this object are constructed.
  BattleWithEffects() : Battle(carriers, content()) {
    listenToBuffPushes();
    for (int id = 1; id <= effectIds; ++id) {
      HitEffect& first = the<EffectManager>().createHitEffect(std::to_string(id), 1);
      finishLoads();
      if (!first.avatar()) throw std::runtime_error("an effect has not loaded");
      first.disposeObject();
    }
  }
  static GameFiles content() {
    GameFiles files{{"Lua/Config/buff.json", "{}"}, {"Lua/Config/player_skill.json", "{}"}};
    std::string rows;
    for (int id = 1; id <= effectIds; ++id) {
      files[fmt::format("ArtResources/Prefabs/FX/fight/{}.prefab", id)] =
          R"({"components": [{"class": "ParticleSystem"}]})";
      // Doubled braces print as single ones: id 2 adds ,"2": {"hang": 1} to the rows.
      rows += fmt::format(R"({}"{}": {{"hang": 1}})", id == 1 ? "" : ",", id);
    }
    files["Lua/Config/effect.json"] = "{" + rows + "}";
    return files;
  }
  // Wraps round, so a number may grow without limit from 0 up: 299 gives wolf 300, and 300 gives
  // wolf 1.
  static ThingPlayer* wolf(int number) { return the<ThingUtil>().getThingById(number % carriers + 1); }
};

void measureEffectPools() {
  constexpr int rounds = 10'000;
  BattleWithEffects battle;
  auto& effects = the<EffectManager>();
  std::deque<HitEffect*> shown;
  int round = 0;
  auto playRounds = [&] {
    for (int i = 0; i < rounds; ++i, ++round) {
      HitEffect& hit = effects.createHitEffect(std::to_string(round % effectIds + 1), 1);
      hit.play(battle.wolf(round), 1, {.thing = battle.wolf(round + 1)});
      shown.push_back(&hit);
      // The 301st effect pushes out the oldest, which has the same id, since 300 is a multiple of
      // the 50 ids. So six of each id stay shown.
      if (shown.size() <= 300) continue;
      shown.front()->disposeObject();
      shown.pop_front();
    }
  };
  // This first call fills shown up to 300, so that the measured ones dispose as many as they
  // create.
  playRounds();
  if (!shown.back()->isShown()) throw std::logic_error("the effects don't play");
  const size_t warm = effects.size();
  report("create, play and dispose, with 300 shown", nanoseconds(rounds, playRounds));
  report("loaded or made in 50,000 rounds, once warm", double(effects.size() - warm), "effects");
}

void measureProjectiles() {
  constexpr int projectiles = 200, ticks = 15;
  BattleWithEffects battle;
  the<FrameTimerManager>().clear();  // the wolves' own jobs don't count
  const auto vo = std::make_shared<AttackVO>();
  auto shoot = [&] {
    Battle::calmDown();
    for (int i = 0; i < projectiles; ++i) {
      BaseEffect& arrow = the<EffectManager>().createArrowEffect("1", 30, vo);
      // Wolf 25 stands at (0, 1) and wolf 24 at (24, 0), about 24 units apart, which gives the
      // projectiles a long way to fly during the 15 ticks.
      arrow.play(battle.wolf(24), 1, {.thing = battle.wolf(23)});
      if (!arrow.isShown()) throw std::logic_error("a projectile doesn't fly");
    }
  };
  const double tick = nanoseconds(ticks, shoot, [] {
    for (int i = 0; i < ticks; ++i) the<FrameTimerManager>().frameHandle();
  });
  report("a tick of 200 projectiles in flight", tick / 1000, "µs");
}

void measureBuffLists() {
  constexpr int lists = 20;
  BattleWithEffects battle;
  auto packetsOf = [](int firstFighter, int lastFighter, int buffs) {
    std::vector<std::string> packets;
    for (int fighter = firstFighter; fighter <= lastFighter; ++fighter) {
      Proto80400203 notice{.fighter_id = fighter};
      for (int buff = 1; buff <= buffs; ++buff) {
        notice.status_id_list.push_back(buff);
        notice.status_list.push_back({.value1 = 1});
      }
      packets.push_back(packetOf(notice));
    }
    return packets;
  };
  auto handle = [](const std::vector<std::string>& packets) { Battle::handle("80400203", packets); };
  const auto measured = packetsOf(1, lists, 5);
  const double alone = nanoseconds(1, [&] { handle(measured); });
  // Wolves 21 to 300 get 20 buffs each, which makes 280 * 20 = 5,600. They must come after the
  // first measurement, which is the one without them.
  handle(packetsOf(lists + 1, carriers, 20));
  const double amongOthers = nanoseconds(1, [&] { handle(measured); });
  compare("20 full buff lists beside 5,600 other buffs", amongOthers / 1000, "beside none", alone / 1000, "µs");
}

const Bench effectsBench{"effects", [] {
                           measureEffectPools();
                           measureProjectiles();
                           measureBuffLists();
                         }};

}  // namespace
