/*
 * Measures the fight code at three points: the step that takes in attack notices and the one in
 * which their hits land, a single hit among few or many actors, and the search for targets in an
 * area. Notices go through the message handlers as packets, while the single hit calls FightPlay
 * directly. After the fights one wolf is checked for the injury action, so that work that hit
 * nobody can't pass for quick.
 */
#include "actors/living/animal_player.h"
#include "bench/battle.h"
#include "bench/bench.h"
#include "combat/fights/fight_control.h"
#include "combat/fights/fight_play.h"
#include "core/scripts/scripts.h"
#include "core/timers/frame_timer_manager.h"
#include "messages/core/combat.h"
#include "records/fights/attack_vo.h"
#include "records/things/an_const.h"
#include "records/things/player_data.h"
#include "world/registry/thing_util.h"

namespace {
using namespace client;

constexpr int bite = 409000001, targetsOfAnAttack = 20;

void expectInjured(int wolf) {
  if (the<ThingUtil>().get<AnimalPlayer>(wolf)->actionType != AnConst::Injury) throw std::logic_error("nobody is hit");
}

// Each wolf is bitten by two of the first 30.
void measureNotices() {
  constexpr int wolves = 300, attackers = 30;
  Battle battle(wolves);
  std::vector<std::string> packets;
  for (int fighter = 1; fighter <= attackers; ++fighter) {
    Proto80400201 notice{.fighter_id = fighter, .skill_id = bite};
    // Fighter 1 gets wolves 21 to 40, and fighter 15 wraps round to 1 to 20. The 30 * 20 = 600
    // targets cover the 300 wolves twice.
    for (int i = 0; i < targetsOfAnAttack; ++i)
      notice.target_list.push_back({(fighter * targetsOfAnAttack + i) % wolves + 1});
    packets.push_back(packetOf(notice));
  }
  auto handleNotices = [&] { Battle::handle("80400201", packets); };
  auto step = [] { the<FrameTimerManager>().frameHandle(); };

  const double ofNotices = nanoseconds(1, Battle::calmDown, [&] { handleNotices(), step(); });
  auto untilTheHits = [&] {
    Battle::calmDown();
    handleNotices();
    // The attack clip calls OnAttack at 0.3, so the measured step after this frame is the one with
    // the hits.
    passFrames(1, 0.31);
  };
  const double ofHits = nanoseconds(1, untilTheHits, step);
  expectInjured(wolves);
  compare("300 actors: the step with 30 notices", ofNotices / 1e6, "the aim", 2, "ms");
  compare("300 actors: the step with their 600 hits", ofHits / 1e6, "the aim", 2, "ms");
}

// The work is the same among few and many, but the frames of many push the victims out of the processor's caches.
double nanosecondsOfAHit(int wolves) {
  constexpr int victims = 80;
  Battle battle(wolves);
  const auto vo = std::make_shared<AttackVO>();
  vo->attackId = 1;
  vo->skillId = bite;
  // Wolf 1 attacks 2 to 81, so `wolves` must be at least 81.
  for (int id = 2; id < 2 + victims; ++id) vo->targets.push_back(id);
  const double time = nanoseconds(victims, Battle::calmDown, [&] { FightPlay::playOtherAttacked(vo); });
  expectInjured(victims);
  return time;
}

void measureAreaSearch() {
  Battle battle(500);
  auto search = [] { keep(FightControl::getAttacksByRange({12, 10}, 2, FightControl::getAttackKinds())); };
  // One search alone is counted, since the measured rounds below would add to asked.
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
