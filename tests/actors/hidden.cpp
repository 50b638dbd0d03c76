// Actors are hidden for several reasons at once. The reasons come and go in random orders, and each actor shows exactly
// while it has none.
//
//   SEED=7 STORIES=500 build/test/test_actors --gtest_filter='Hidden.*'
#include "actors/living/pet.h"
#include "combat/skills/fight_config.h"
#include "core/global_var.h"
#include "engine/scenes/node.h"
#include "messages/core/combat.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "tests/actors/player_world.h"
#include "tests/app/random_play/dice.h"
#include "tests/setting.h"

namespace client {
namespace {

class Hidden : public PlayerWorld {
 public:
  struct Reason {
    const char* name;
    void (*change)(Hidden& it, bool holds);
  };
  enum Which {
    guestAway,
    playersShielded,
    petsShielded,
    statue,
    exit,
    ownCruise,
    guestCruise,
    wolfAway,
    wolvesShielded,
    wolfDead,
    petDead,
    count
  };
  static const Reason reasons[count];

 protected:
  static constexpr int64_t guestsPet = 8, ownPet = 9, wolf = 10;

  Hidden() {
    enter(R"(
      cfg_new_beast_module = {{module_name = "wolf"}}
      function UserModel.IsShield() return playersShielded end
      function UserModel.IsShieldFollower() return petsShielded end
      function AnimalModel.IsShield() return wolvesShielded end
    )");
  }

  std::string play(unsigned seed) {
    Dice dice(seed);
    std::fill(std::begin(holds_), std::end(holds_), false);
    addGuest([](UsData& data) { data.partnerId = ownId; });  // the own player is its follower
    addPet(guestsPet, guestId);
    addPet(ownPet, ownId);
    addMonster(wolf, nearby).UpdateInView();
    finishLoads();
    std::string story, faults;
    for (int step = 0; step < 12 && faults.empty(); ++step) {
      const int which = dice.upTo(count - 1);
      appliesAtOnce_ = dice.oneIn(2);
      if (!holds_[petDead] && dice.oneIn(6)) callPetsAnew(story);
      holds_[which] = !holds_[which];
      story += fmt::format("{}{}; ", holds_[which] ? "" : "no more: ", reasons[which].name);
      reasons[which].change(*this, holds_[which]);
      if (dice.oneIn(2)) finishLoads();
      if (dice.oneIn(2)) continue;
      finishLoads();
      faults = check();
    }
    for (int which = 0; which < count; ++which) {
      if (holds_[which]) reasons[which].change(*this, false);
    }
    for (int64_t id : {guestsPet, ownPet, guestId, wolf}) the<ThingUtil>().removeThing(id, true);
    return faults.empty() ? "" : fmt::format("story {}: {}\n{}", seed, story, faults);
  }

  static void place(int64_t id, bool isAway) {
    auto& actor = *the<ThingUtil>().get<AnimalPlayer>(id);
    const glm::vec2 point = isAway ? farAway : nearby;
    actor.setTitlePoint(point.x, point.y, true);
    actor.UpdateInView();
  }
  // The settings count for whoever comes into view from now on. Some scripts also apply them to those who are there.
  void shield(int64_t id, const std::string& flag, bool holds, Which away) {
    lua(flag + " = ...", {holds});
    if (appliesAtOnce_) {
      auto& actor = *the<ThingUtil>().get<AnimalPlayer>(id);
      return actor.inView ? actor.SetActive(!holds) : void();
    }
    place(id, true);
    place(id, holds_[away]);
  }
  void setAlive(int64_t id, bool isAlive) {
    push(Proto80400202{id, {.type = 1, .tips1 = isAlive ? 100 : 0, .tips2 = isAlive ? 7 : 1}});
  }

 private:
  static void addPet(int64_t id, int64_t owner) {
    auto data = std::make_shared<PetData>();
    data->roleId = id;
    data->ownerId = owner;
    data->appearanceId = 1;
    the<ThingUtil>().addPet(data);
  }
  static void callPetsAnew(std::string& story) {
    for (auto [id, owner] : {std::pair(guestsPet, guestId), {ownPet, ownId}}) {
      the<ThingUtil>().removeThing(id, true);
      addPet(id, owner);
    }
    story += "new pets; ";
  }

  std::string check() const {
    std::string faults;
    auto expect = [&](const char* who, bool isShown, bool wanted) {
      if (isShown != wanted) faults += fmt::format("{} is {}; ", who, isShown ? "shown" : "hidden");
    };
    auto isShown = [](int64_t id) {
      const ThingPlayer& thing = *the<ThingUtil>().getThingById(id);
      return thing.model() && thing.model()->activeInHierarchy();
    };
    const bool isGuestActive = !holds_[guestAway] && !holds_[playersShielded];
    expect("the own player", isShown(ownId), !holds_[statue] && !holds_[exit] && !holds_[ownCruise]);
    expect("its pet", isShown(ownPet), !holds_[statue]);
    expect("the guest", isShown(guestId), isGuestActive && !holds_[guestCruise]);
    if (!holds_[petDead]) expect("its pet", isShown(guestsPet), isGuestActive && !holds_[petsShielded]);
    if (!holds_[wolfDead]) expect("the wolf", isShown(wolf), !holds_[wolfAway] && !holds_[wolvesShielded]);
    expect("the button of skills", the<FightConfig>().canUseSkill, !holds_[exit] && !holds_[ownCruise]);
    return faults;
  }

  bool holds_[count] = {};
  bool appliesAtOnce_ = false;
};

const Hidden::Reason Hidden::reasons[count] = {
    {"the guest is away", [](Hidden&, bool holds) { place(guestId, holds); }},
    {"players are shielded", [](Hidden& it, bool holds) { it.shield(guestId, "playersShielded", holds, guestAway); }},
    {"pets are shielded",
     [](Hidden&, bool holds) {
       lua("petsShielded = ... local guest = ThingUtil.getThingById(7) guest:ShowFollower(guest.isActive)", {holds});
     }},
    {"a statue is watched", [](Hidden& it, bool holds) { it.push(Proto80400222{.state = holds}); }},
    {"an exit is taken",
     [](Hidden&, bool holds) {
       lua(holds ? "exit = Quellin.ExitEffect.New() exit.onEnter = function() end exit:playExit()" : "exit:dispose()");
     }},
    {"the own player cruises",
     [](Hidden& it, bool holds) {
       holds ? it.push(Proto80400226{.fighter_id = ownId}) : it.push(Proto80400228{.mover_id = ownId});
     }},
    {"the guest cruises",
     [](Hidden& it, bool holds) {
       holds ? it.push(Proto80400226{.fighter_id = guestId}) : it.push(Proto80400228{.mover_id = guestId});
     }},
    {"the wolf is away", [](Hidden&, bool holds) { place(wolf, holds); }},
    {"monsters are shielded", [](Hidden& it, bool holds) { it.shield(wolf, "wolvesShielded", holds, wolfAway); }},
    {"the wolf is dead",
     [](Hidden& it, bool holds) {
       it.setAlive(wolf, !holds);
       ticks(40);
     }},
    {"the guest's pet is dead", [](Hidden& it, bool holds) { it.setAlive(guestsPet, !holds); }},
};

TEST_F(Hidden, ActorsShowWhileNothingHidesThem) {
  const int first = setting("SEED", 1), count = setting("STORIES", 150);
  for (int seed = first; seed < first + count; ++seed) EXPECT_EQ(play(unsigned(seed)), "");
}

TEST_F(Hidden, TheLastWordCountsForWhoCouldntFollowIt) {
  auto isShown = [](int64_t id) { return the<ThingUtil>().getThingById(id)->model()->activeInHierarchy(); };
  AnimalPlayer& corpse = addMonster(wolf, nearby);
  corpse.UpdateInView();
  finishLoads();
  for (const bool show : {false, true}) {
    setAlive(wolf, false);
    corpse.SetActive(show);
    setAlive(wolf, true);
    EXPECT_EQ(isShown(wolf), show) << "it was dead";
  }

  lua("wolvesShielded = true");
  constexpr int64_t another = 11;
  addMonster(another, nearby).UpdateInView();
  setAlive(another, false);
  shield(another, "wolvesShielded", false, guestAway);
  finishLoads();
  setAlive(another, true);
  EXPECT_TRUE(isShown(another)) << "its body has come while it was dead";

  addUser(guestId, nearby).UpdateInView();
  the<ThingUtil>().getThingById(guestId)->SetActive(false);
  shield(guestId, "playersShielded", false, guestAway);
  finishLoads();
  EXPECT_TRUE(isShown(guestId)) << "it was loading";
}

}  // namespace
}  // namespace client
