// The server's notices reach actors that are still busy with the one before. They then end as they would from rest, and
// nothing of either notice is lost.
//
//   CASE=17 build/test/test_combat --gtest_filter='BusyActors.*'
#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "actors/living/beauty.h"
#include "actors/living/pet.h"
#include "messages/core/league_war.h"
#include "messages/core/movement.h"
#include "tests/combat/arena.h"
#include "tests/setting.h"

namespace client {
namespace {

enum Kind { monster, guest, pet, companion, ownPlayer };
constexpr const char* nameOf[]{"monster", "player", "pet", "companion", "own player"};

class BusyActors : public Arena {
 public:
  struct Deed {
    const char* name;
    void (*happen)(BusyActors& it);
    bool moves = false, isOfPlayers = false;
  };
  static const Deed deeds[];

  // What somebody would see of an actor.
  struct Seen {
    int hits = 0, ticksOfAttack = 0, ticksOfGliding = 0;
    glm::vec2 place{0};
    float bodyIsOffBy = 0;
    std::string pose;
  };

  void addActor(Kind kind) {
    if (id != ownId) the<ThingUtil>().removeThing(id, true);
    the<ThingUtil>().get<UserPlayer>(master)->setTitlePoint(start.x, start.y - 1, true);
    id = kind == ownPlayer ? ownId : id + 1;
    this->kind = kind;
    if (kind == monster) addMonster(id, near);
    if (kind == guest) addUser(id, near);
    if (kind == pet) the<ThingUtil>().addPet(followerData<PetData>());
    if (kind == companion) the<ThingUtil>().addBeauty(followerData<BeautyData>());
    finishLoads();
    actor().setTitlePoint(near.x, near.y, true);
    actor().UpdateInView();
    finishLoads();
    ticks(1);
  }
  AnimalPlayer& actor() const { return *the<ThingUtil>().get<AnimalPlayer>(id); }

  Seen play(Kind kind, const Deed* before, int moment, const Deed& notice) {
    addActor(kind);
    lua("hits = 0");
    Seen seen;
    if (before) before->happen(*this);
    watch(seen, moment);
    notice.happen(*this);
    watch(seen, 60);
    seen.hits = lua("return hits").as<int>();
    seen.place = actor().getCurrPos();
    seen.bodyIsOffBy = glm::distance(seen.place, actor().currentPoint());
    seen.pose = clip(actor());
    return seen;
  }

  std::string compare(const Seen& seen, const Seen& fromRest, int hitsBefore, bool moves) const {
    const float tolerance = kind == pet ? 1.6f : 0.1f;  // a pet only comes near
    std::string faults;
    auto check = [&](const char* what, auto is, auto wanted) {
      if (is != wanted) faults += fmt::format("{}: {} in place of {}; ", what, is, wanted);
    };
    check("hits", seen.hits, fromRest.hits + hitsBefore);
    check("ticks of the attack", std::min(seen.ticksOfAttack, fromRest.ticksOfAttack), fromRest.ticksOfAttack);
    check("its clip in the end", seen.pose, "wait");
    check("glides", seen.ticksOfGliding > 1, false);
    check("its body is apart", seen.bodyIsOffBy > 0.1f, false);
    if (moves && glm::distance(seen.place, fromRest.place) > tolerance) {
      faults += fmt::format("it has come to ({}, {})", seen.place.x, seen.place.y);
    }
    return faults;
  }

  static constexpr int64_t master = 20;
  static constexpr int shove = 411100007;  // moves the attacker and its target by two units in 0.5 s
  int64_t id = 100;
  Kind kind = monster;

 protected:
  BusyActors() {
    content[table("petSkill")] = content[table("beautySkill")] = R"({"409000001": {}})";
    setSkills(R"(, "411100007": {"actionState": 2, "hit_for": [[2, 0.5, 0]], "hit_back": [[2, 0.5, 0]]})");
    enter(R"(
      cfg_new_beast_module, hits = {{module_name = "wolf"}}, 0
      function PlayerModel.Attacked() hits = hits + 1 end
    )");
    addUser(master, start);
    settle();
  }

 private:
  template <class Data>
  std::shared_ptr<Data> followerData() const {
    auto data = std::make_shared<Data>();
    data->roleId = id;
    data->ownerId = master;
    data->setSrcCid("wolf");
    data->spd = 1;
    return data;
  }

  void watch(Seen& seen, int count) const {
    for (; count > 0; --count) {
      const glm::vec2 before = actor().currentPoint();
      ticks(1);
      seen.ticksOfAttack += clip(actor()) == "attack";
      seen.ticksOfGliding += actor().isMove() && actor().currentPoint() != before && clip(actor()) == "wait";
    }
  }
};

const BusyActors::Deed BusyActors::deeds[] = {
    {"attacks",
     [](BusyActors& it) {
       const bool isPlayer = it.kind == guest || it.kind == ownPlayer;
       it.cast(it.id, isPlayer ? bolt : bite, {ownId});
     }},
    {"flinches", [](BusyActors& it) { it.hit(it.id); }},
    {"walks",
     [](BusyActors& it) {
       const glm::vec2 end = start + glm::vec2(1, 2);
       if (it.kind == ownPlayer) return player().moveToObject(end, RolePlayer::SCENE);
       it.push(Proto80400105{.mover_id = it.kind == pet ? master : it.id, .step_list = {{end.x, end.y}}});
     },
     true},
    {"is pulled",
     [](BusyActors& it) { it.push(Proto80400225{.mover_id = it.id, .pixel_x = start.x, .pixel_y = start.y + 1}); },
     true},
    {"rushes",
     [](BusyActors& it) {
       it.push(Proto80400225{.mover_id = it.id, .pixel_x = start.x, .pixel_y = start.y + 1, .dart_type = 1});
     },
     true},
    {"is pushed",
     [](BusyActors& it) {
       it.push(Proto80400384{.targets = {{it.id, start.x + 2, start.y}}});
     }},
    {"jumps",
     [](BusyActors& it) { static_cast<UserPlayer&>(it.actor()).PlayJump(1, 2, start + glm::vec2(-1, 2), true); }, true,
     true},
    {"hears late that a skill was cancelled",
     [](BusyActors& it) { it.push(Proto80400113{.mover_id = it.id, .skill_id = baseSkill}); }, false, true},
};

TEST_F(BusyActors, EndAsFromRest) {
  const int wanted = setting("CASE", 0);
  int number = 0;
  for (const Kind kind : {monster, guest, pet, companion, ownPlayer}) {
    const bool isPlayer = kind == guest || kind == ownPlayer;
    std::map<const Deed*, Seen> alone;
    for (const Deed& deed : deeds) {
      if (isPlayer || !deed.isOfPlayers) alone[&deed] = play(kind, nullptr, 0, deed);
    }
    for (const auto& [before, seenBefore] : alone) {
      for (const auto& [notice, fromRest] : alone) {
        for (int moment : {1, 6, 14}) {
          if (++number != wanted && wanted != 0) continue;
          const Seen seen = play(kind, before, moment, *notice);
          // The own player doesn't walk while it attacks.
          const std::string faults = compare(seen, fromRest, seenBefore.hits, notice->moves && kind != ownPlayer);
          EXPECT_EQ(faults, "") << fmt::format("case {}: a {} {}, and {} ticks later {}", number, nameOf[kind],
                                               before->name, moment, notice->name);
        }
      }
    }
  }
}

TEST_F(BusyActors, OnlySettingOffEndsAMonstersBiteNotFurtherPointsOnItsWay) {
  const Deed &attacks = deeds[0], &flinches = deeds[1], &walks = deeds[2];
  const struct {
    Kind kind;
    bool isOnItsWay;
    const Deed& deed;
    const char* clip;
  } cases[] = {{monster, true, attacks, "attack"},
               {monster, true, flinches, "injury"},
               {monster, false, attacks, "walk"},
               {monster, false, flinches, "walk"},
               {guest, true, attacks, "walk"}};
  for (const auto& [kind, isOnItsWay, deed, clipAfterwards] : cases) {
    SCOPED_TRACE(fmt::format("a {} {}, on its way: {}", nameOf[kind], deed.name, isOnItsWay));
    addActor(kind);
    if (isOnItsWay) walks.happen(*this);
    ticks(2);
    deed.happen(*this);
    ticks(2);
    walks.happen(*this);
    EXPECT_EQ(clip(actor()), clipAfterwards);
    ticks(60);
    EXPECT_EQ(clip(actor()), "wait");
    EXPECT_LT(glm::distance(actor().getCurrPos(), start + glm::vec2(1, 2)), 0.1f);
  }
}

TEST_F(BusyActors, SlideOnWhenTheServerNamesThePointThatTheySlideTo) {
  const Proto80400384 echo{.release = {ownId, 23, 21}, .targets = {{id + 1, 21, 24}}};
  addActor(monster);
  actor().setTitlePoint(start.x, start.y + 1, true);
  Proto80400201 notice = attackNotice(ownId, shove, {id});
  notice.skill_pixel_x = 30, notice.skill_pixel_y = start.y;
  push(notice);
  lua("Quellin.GlobalVar.player:CheckSkillForwardMove()");
  ticks(6);
  const glm::vec2 own = player().getCurrPos(), pushed = actor().getCurrPos();
  push(echo);
  EXPECT_EQ(player().getCurrPos(), own);
  EXPECT_EQ(actor().getCurrPos(), pushed);
  ticks(20);
  EXPECT_EQ(player().getCurrPos(), glm::vec2(23, 21));
  EXPECT_EQ(actor().getCurrPos(), glm::vec2(21, 24));
  push(Proto80400384{.targets = {{id, 21, 22}}});
  EXPECT_EQ(actor().getCurrPos(), glm::vec2(21, 22)) << "another point counts at once";
}

TEST_F(BusyActors, StandOnceTheyAreKilledAndDieByTheHit) {
  constexpr int knockedBack = 1;
  for (const Deed& before : {deeds[0], deeds[2]}) {
    SCOPED_TRACE(before.name);
    addActor(monster);
    actor().anData()->deadType = knockedBack;
    before.happen(*this);
    ticks(5);
    setHp(id, 0);
    ticks(20);
    EXPECT_EQ(clip(actor()), "wait");
    const glm::vec2 place = actor().currentPoint();
    hit(id);
    EXPECT_EQ(clip(actor()), "dead");
    EXPECT_GE(glm::distance(actor().currentPoint(), place), 0.9f) << "it is thrown";
  }
}

}  // namespace
}  // namespace client
