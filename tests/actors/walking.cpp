/*
 * Steps actors through walks tick by tick and checks their route, end point, direction and
 * duration. Walker strings its walking hooks together as text, so one comparison covers both the
 * hooks and their order. The fixture hands it out at {10, 10} with its loads finished, and
 * ticksToStand both waits for an arrival and measures it. Each test calls enter() before it makes
 * an actor.
 */
#include <fmt/format.h>

#include "actors/own/role_player.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "records/role/setting_data.h"
#include "records/things/an_const.h"
#include "records/things/us_data.h"
#include "tests/small_world.h"
#include "world/registry/thing_util.h"

using namespace client;

namespace {

using Path = AnimalPlayer::Path;

// Notes where subclasses would act.
struct Walker : AnimalPlayer {
  void walkStart(glm::vec2 to) override { legs += fmt::format("start {},{} ", to.x, to.y); }
  void walkGridStart(glm::vec2 to) override { legs += fmt::format("{},{} ", to.x, to.y); }
  void walkEnd() override {
    legs += "end";
    AnimalPlayer::walkEnd();
  }
  float speedFactor() const override { return mount; }
  std::string legs;
  float mount = 1;
};

class Walking : public SmallWorld {
 protected:
  std::shared_ptr<Walker> walker() {
    auto made = ThingPlayer::make<Walker>();
    made->setData(monsterData(7, {10, 10}));
    made->LoadModel();
    finishLoads();
    return made;
  }
  // Gives 0 for one that already stands; the limit of 200 ends the wait for one that never
  // arrives.
  static int ticksToStand(AnimalPlayer& animal) {
    int count = 0;
    for (; animal.isMove() && count < 200; ++count) ticks(1);
    return count;
  }
};

TEST_F(Walking, ScriptsSendActorsOffAsTheyAddThem) {
  enter(R"(function ModelManager.AddModel(kind, id, thing)
    if id == 7 then thing:walking({{x = 23, y = 21}}) end
    if id == 8 then thing:SetAction(2, 1, false) end
  end)");
  AnimalPlayer &walks = addMonster(7, start), &attacks = addMonster(8, start);
  ticks(5);
  // The loads are not finished yet, but the walk already advances with the ticks. Coming into view
  // must take over this point, not begin again at the start.
  const glm::vec2 unseen = walks.currentPoint();
  EXPECT_GT(unseen.x, start.x);
  for (AnimalPlayer* each : {&walks, &attacks}) each->UpdateInView();
  EXPECT_EQ(walks.getCurrPos(), unseen);
  finishLoads();
  EXPECT_EQ(attacks.actionID(), AnConst::Attack);
  ticksToStand(walks);
  EXPECT_EQ(walks.getCurrPos(), glm::vec2(23, 21));
}

TEST_F(Walking, GoesFromLegToLeg) {
  enter();
  // A point equal to the leg just begun is dropped, but a later repeat gets a leg of its own. A
  // point that is not finite cuts the path there, so {12, 12} is not reached either. An empty path
  // still reports its end.
  const struct {
    Path path;
    const char* legs;
    glm::vec2 end;
  } cases[] = {
      {{{11, 10}}, "start 11,10 end", {11, 10}},
      {{{11, 10}, {11, 10}, {11, 11}}, "start 11,10 11,11 end", {11, 11}},
      {{{11, 10}, {11, 11}, {11, 11}, {10, 11}}, "start 11,10 11,11 11,11 10,11 end", {10, 11}},
      {{{11, 10}, {NAN, 3}, {12, 12}}, "start 11,10 end", {11, 10}},
      {{}, "end", {10, 10}},
  };
  for (auto& [path, legs, end] : cases) {
    auto animal = walker();
    animal->walking(path);
    ticksToStand(*animal);
    EXPECT_EQ(animal->legs, legs);
    EXPECT_EQ(animal->getCurrPos(), end);
    EXPECT_FLOAT_EQ(animal->avatar()->position().y, groundY - 0.03f);
    animal->dispose();
  }
}

TEST_F(Walking, KeepsItsLegAndLookAheadWhenNewPointsCome) {
  enter();
  auto animal = walker();
  animal->walking({{10, 11}, {10, 12}, {10, 13}});
  // The first point is the leg under way, the second the look-ahead, and the rest waits in
  // walkingPath. New points replace just that rest, so {9, 12} takes the place of {10, 13}.
  EXPECT_TRUE(animal->nextPointAry == Path({{10, 12}}) && animal->walkingPath == Path({{10, 13}}));
  EXPECT_FLOAT_EQ(animal->direction(), 90);
  EXPECT_NEAR(animal->model()->forward().z, 1, 1e-5) << "it looks where it goes";
  animal->walking({{9, 12}});
  ticksToStand(*animal);
  EXPECT_EQ(animal->legs, "start 10,11 10,12 9,12 end");

  animal->isDead = true;
  animal->walking({{5, 5}});
  EXPECT_FALSE(animal->isMove());
}

// Whoever stops is sent to where it stands by its own client: a little before or behind its place on other screens.
TEST_F(Walking, TheServerTurnsNobodyByLessThanAStep) {
  enter();
  the<SettingData>().playerLimitNum = 1;  // or it has no body to turn
  UserPlayer& guest = addUser(8, start);
  settle();
  // Each offset is at most 0.05 long, as {0.03, 0.04} is. Taken as a leg, the first would turn the
  // guest to 180, but it must keep the 90 of its walk along y.
  for (const glm::vec2 off : {glm::vec2(-0.05f, 0), {0, 0}, {0.03f, 0.04f}}) {
    for (const bool walksOn : {true, false}) {
      guest.setTitlePoint(start.x, start.y, true);
      guest.walking({start + glm::vec2(0, 1)});
      walksOn ? ticks(4) : void(ticksToStand(guest));
      const glm::vec2 stop = guest.currentPoint() + off;
      the<ThingUtil>().thingMove(8, {stop}, 90);
      ticksToStand(guest);
      EXPECT_EQ(guest.getCurrPos(), stop);
      EXPECT_FLOAT_EQ(guest.direction(), 90) << off.x << " " << off.y << " " << walksOn;
    }
  }
  // The first leg is again too short to turn it; the second runs one unit along x and gives 0.
  the<ThingUtil>().thingMove(
      8, {guest.currentPoint() + glm::vec2(0, 0.05f), guest.currentPoint() + glm::vec2(1, 0.05f)}, 0);
  ticksToStand(guest);
  EXPECT_NEAR(guest.direction(), 0, 0.01) << "the next leg does";

  player().walking({start - glm::vec2(0.05f, 0)});
  EXPECT_FLOAT_EQ(player().direction(), 180) << "the own player's reports tell each direction";
}

TEST_F(Walking, RefusesPointsOfScriptsThatAreNotFinite) {
  enter();
  auto animal = walker();
  lua("local a = ... a._currentPoint, a.targetTilePoint = {0 / 0, 10}, {11, 1 / 0}", {animal});
  // NaN equals nothing, itself included, so this also fails if the bad _currentPoint had got in.
  EXPECT_EQ(animal->targetTilePoint, animal->currentPoint());
  animal->walking({{11, 10}});
  ticksToStand(*animal);
  EXPECT_EQ(animal->getCurrPos(), glm::vec2(11, 10));
}

TEST_F(Walking, TakesTheTimeOfItsSpeed) {
  enter();
  // The way is 3.5 long and speed 1 covers 3.5 in 30 ticks; one more tick ends the walk. A factor
  // of 4 needs 7.5 ticks, rounded up to 8, so 9. Speed 0 runs into the limit of ticksToStand.
  const struct {
    double spd;
    float mount;
    int ticks;
  } cases[] = {{1, 1, 31}, {2, 1, 16}, {1, 1.5f, 21}, {1, 4, 9}, {1, 9, 5}, {0, 1, 200}};
  for (auto [spd, mount, wanted] : cases) {
    auto animal = walker();
    ticks(1);  // its job has begun
    animal->mount = mount;
    animal->updateSpeed(spd);
    animal->walking({{13.5f, 10}});
    EXPECT_EQ(ticksToStand(*animal), wanted) << spd << " × " << mount;
    animal->dispose();
  }

  auto animal = walker();
  animal->setJumping(true);
  animal->updateSpeed(2);
  EXPECT_EQ(animal->speed().speed, 3.5);
  animal->setJumping(false);
  EXPECT_EQ(animal->speed().speed, 7);
}

TEST_F(Walking, TellsTheOwnPlayerOfSafeAreas) {
  // {23, 21} halves to column 11, row 10, and {25, 21} lies one column further, so the path enters
  // the area and leaves it. The wolf goes the same way first and must add no note.
  map[10][11] = '8';
  enter("listen('GAME_OperateAlert')");
  AnimalPlayer& wolf = addMonster(7, start);
  for (AnimalPlayer* animal : {&wolf, static_cast<AnimalPlayer*>(&player())}) {
    animal->walking({{23, 21}, {25, 21}});
    ticksToStand(*animal);
  }
  EXPECT_EQ(notes(), "GAME_OperateAlert 110227;GAME_OperateAlert 110228;");
}

}  // namespace
