/*
 * Checks how orders to the own player turn into walks, reports to the server, script notes, rushes
 * and attacks. Most tests put the player at the start, give an order, tick until it neither walks
 * nor jumps, and compare its place with the notes and requests gathered on the way. Reading notes
 * or requests also empties them, so a round sees only its own. An order may be refused, cut short,
 * replaced from inside a script hook, or lose its target, and a walk may bend when a leader moves.
 */
#include "actors/own/move_util.h"
#include "combat/auto_battle/hook_control.h"
#include "combat/fights/fight_control.h"
#include "core/global_var.h"
#include "engine/device/phone_host.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "messages/core/combat.h"
#include "records/fights/attack_vo.h"
#include "records/things/an_const.h"
#include "records/things/an_data.h"
#include "records/things/player_data.h"
#include "tests/actors/own/own_world.h"
#include "world/registry/thing_util.h"

using namespace client;

namespace {

class Orders : public OwnWorld {
 protected:
  // The path leaves out the place where the player stands and begins with the first step.
  static AnimalPlayer::Path stepsRight(int count) {
    AnimalPlayer::Path path;
    for (int step = 1; step <= count; ++step) path.push_back(at(float(step)));
    return path;
  }
  static float x() { return player().currentPoint().x - start.x; }
};

TEST_F(Orders, AWalkIsReportedPointForPoint) {
  enter();
  const struct {
    int steps;
    int64_t shadowId;
    const char* reports;
  } walks[] = {
      {1, 0, "1|"},
      {2, 0, "1 2|0 2|"},  // closed from where it began
      {3, 0, "1 2 3|2 3|"},
      {5, 0, "1 2 3|4 5|"},
      {2, 0, "1 2|"},  // the walk before has left "the end is reported"
      {9, 0, "1 2 3|4 5 6|6 7 8|8 9|"},
      {8, 0, "1 2 3|4 5 6|6 7 8|8|"},
      {6, 9, "1 2 3|4 5|5 6|4 5 6|6|"},
  };
  // The rounds aren't independent: the walk of five steps changes how the next one of two is
  // closed, so rows can't be moved or added freely. A report has at most three points, and the
  // last one ends at the walk's final step, as in "8|" for eight steps.
  for (const auto& [steps, shadowId, expected] : walks) {
    putAt(start);
    the<PlayerData>().shadowId = shadowId;
    player().walking(stepsRight(steps));
    walkOut();
    EXPECT_EQ(reports(), expected) << steps << " steps";
    EXPECT_EQ(player().currentPoint(), at(float(steps)));
  }
}

TEST_F(Orders, ScriptsOrderAWalkAndWatchIt) {
  enter(R"(
    function PlayerModel.OnStartMove() note("start") end
    function PlayerModel.OnStopMove() note("stop") end
    function PlayerModel.OnReachTarget(player, moveType, target) note("reached", moveType, target.x) end)");
  lua("listen('ChangeWarmTip') listen('CloseCollect') RolePlayer.getInstance():moveToObject({21, 31}, "
      "RolePlayer.SCENE)");
  EXPECT_EQ(notes(), "ChangeWarmTip 2;CloseCollect nil;start;");
  const auto sent = requests<Proto10400109>();
  ASSERT_EQ(sent.size(), 1);
  EXPECT_EQ(sent[0].toward, 90);
  EXPECT_EQ(sent[0].arrive_tick, 100);
  // The "and" gives the length only if canPetMove is true, so the 3 checks both.
  EXPECT_EQ(lua("return GlobalVar.canPetMove and #GlobalVar.playerWalkingPath"), 3);
  EXPECT_EQ(lua("return #GlobalVar.allPlayerWalkingPath"), 3);
  walkOut();
  EXPECT_EQ(notes(), "stop;reached 6 21.0;ChangeWarmTip 3;");
  EXPECT_EQ(lua("return #GlobalVar.allPlayerWalkingPath"), 0);

  // Three calls make two requests: the walk up has left the player at 90 already. A point is
  // turned into an angle, here 180 for one to the left, while a number is taken as it is.
  lua("local p = GlobalVar.player p:ChangeDirection(90) p:ChangeDirection({20, 31}) p:ChangeDirection(45)");
  const auto turns = requests<Proto10400120>();
  ASSERT_EQ(turns.size(), 2);
  EXPECT_EQ(turns[0].angle, 180);
  EXPECT_EQ(turns[1].angle, 45);
}

TEST_F(Orders, EachMoveTypeHasItsReach) {
  enter();
  // A VIEW order stops 3 short of its target, so 9 ends at 6 and 3 needs no walk. A talk stops 1
  // short, and following stops 3.5 short and notes no arrival when it is already that near. A type
  // without a reach of its own, such as 99, goes all the way.
  const struct {
    int type;
    float distance, endsAt;
    const char* notes;
  } orders[] = {
      {RolePlayer::SCENE, 0, 0, "reached 6;"},      {RolePlayer::VIEW, 3, 0, "reached 5;"},
      {RolePlayer::VIEW, 9, 6, "reached 5;"},       {RolePlayer::NPC_TALK, 5, 4, "reached 7;"},
      {RolePlayer::PRODUCE, 1.9f, 0, "reached 3;"}, {RolePlayer::FOLLOW, 3.4f, 0, ""},
      {RolePlayer::FOLLOW, 5, 1.5f, "reached 4;"},  {99, 3, 3, "reached 99;"},
  };
  for (const auto& [type, distance, endsAt, expected] : orders) {
    putAt(start);
    walk(at(distance), type);
    // A walk ends on a tick and not exactly at its reach, hence the tolerance.
    EXPECT_NEAR(x(), endsAt, 0.13) << type;
    EXPECT_EQ(notes(), expected) << type;
  }
}

TEST_F(Orders, ThePlayerStaysWhileItMayNotMove) {
  enter();
  const std::pair<const char*, bool*> reasons[] = {{"stunned", &role->vertigo},
                                                   {"the camera", &the<GlobalVar>().isMovingCam},
                                                   {"a statue", &the<ThingUtil>().isWatchStatue}};
  for (const auto& [reason, holds] : reasons) {
    *holds = true;
    walk(at(4));
    EXPECT_EQ(x(), 0) << reason;
    *holds = false;
  }
  // A target that isn't a number is dropped like the orders above. The check after it covers these
  // four orders at once, as nothing has read the reports or notes in between.
  walk(glm::vec2(NAN, 1));
  EXPECT_EQ(reports() + notes(), "");
  EXPECT_TRUE(MoveUtil::canMove());
}

TEST_F(Orders, ACutWalkEndsWithoutArriving) {
  enter();
  // Cuts a walk of 10 after three ticks, so an arrival of the first order would show as an extra
  // "reached 6".
  auto cutBy = [&](const char* code) {
    putAt(start);
    player().moveToObject(at(10), RolePlayer::SCENE);
    ticks(3);
    lua(code);
    walkOut();
    return notes();
  };
  EXPECT_EQ(cutBy("GlobalVar.player:cancelAutoPath()"), "");
  EXPECT_EQ(cutBy("GlobalVar.player:walking({})"), "");
  EXPECT_EQ(cutBy("GlobalVar.player:moveToObject({22, 21}, RolePlayer.VIEW)"), "reached 5;") << "in reach: once";
  EXPECT_EQ(cutBy("GlobalVar.player:moveToObject({21, 25}, RolePlayer.SCENE)"), "reached 6;") << "a new walk";
  EXPECT_EQ(player().currentPoint(), at(0, 4));
  // The camera keeps the player from setting out and the target is 19 away, yet the route's own
  // callback runs and the general arrival hook doesn't. The flag stays set, so this case has to
  // come last.
  EXPECT_EQ(cutBy(R"(local route = AutoRouteVO.New()
                     route.absolute, route.onReachCall = {40, 21}, function() note("called") end
                     GlobalVar.isMovingCam = true
                     GlobalVar.player:moveToObject(route, RolePlayer.NPC_TALK))"),
            "called;")
      << "no new walk";
}

TEST_F(Orders, AnOrderGivenAtTheArrivalKeepsItsEarlyStop) {
  // The new target is 12 from the start and VIEW stops 3 short, which makes 9. Ending the first
  // walk must not wipe the reach of the order given inside its hook; the player would then go on
  // to 12.
  enter(R"(function PlayerModel.OnReachTarget(player, moveType)
             if moveType == RolePlayer.SCENE then player:moveToObject({33, 21}, RolePlayer.VIEW) end
           end)");
  walk(at(1));
  EXPECT_NEAR(x(), 9, 0.13);
}

TEST_F(Orders, AnOrderGivenAtTheStopIsReachedOnlyByItsOwnWalk) {
  // The stop hook runs before the arrival hook. By then the new order has replaced the old one, so
  // the arrival of type 6 must not be noted any more. The flag lets the hook give its order just
  // once.
  enter(R"(function PlayerModel.OnStopMove()
             if goesOn then goesOn = false GlobalVar.player:moveToObject({33, 21}, RolePlayer.VIEW) end
           end)");
  lua("goesOn = true");
  walk(at(1));
  EXPECT_NEAR(x(), 9, 0.13);
  EXPECT_EQ(notes(), "reached 5;");
}

TEST_F(Orders, ATargetThatHasGoneIsNotReached) {
  enter();
  // The monster is removed while the player is on its way to it. The walk must end without an
  // arrival, and the paused hook must go on instead of waiting for a collection that can't happen.
  player().moveToObject(thing(addMonster(7, at(6))), RolePlayer::PRODUCE);
  the<GlobalVar>().hooking = true;
  the<HookControl>().Pause();
  the<ThingUtil>().removeThing(7, true);
  walkOut();
  EXPECT_EQ(notes(), "");
  EXPECT_FALSE(the<HookControl>().isPause);
  EXPECT_FALSE(the<HookControl>().isAutoProduce);
}

TEST_F(Orders, ArrivingToCollectWithinTheFirstLegLeavesThePlayerThere) {
  enter();
  walk(thing(addMonster(7, at(2.5f))), RolePlayer::PRODUCE);
  // The walk stops about 1 short of the monster at 2.5. From 1.9 away the player doesn't set out
  // at all, so the reach that starts a walk is wider than the one that ends it.
  EXPECT_NEAR(x(), 1.5, 0.13);
  EXPECT_EQ(notes(), "reached 3;");
}

TEST_F(Orders, AFightOrderReportsWhereTheWalkStops) {
  enter();
  // With a reach of 20 the target at 3 is already near enough, so the fight order only has to stop
  // the walk in progress.
  player().fight().currSkill.attackDis = 20;
  auto stopsAfter = [&](float way) {
    putAt(at(way));
    player().walking(stepsRight(5));
    // Throws away the reports of the walk itself, leaving only the one that tells where it was
    // stopped.
    requests();
    player().moveToObject(at(3), RolePlayer::FIGHT);
    walkOut();
    return reports();
  };
  EXPECT_EQ(stopsAfter(0), "0|");
  EXPECT_EQ(stopsAfter(0.2f), "");
  EXPECT_EQ(stopsAfter(0.3f), "0.3|");
}

TEST_F(Orders, ATapOnAnObjectBecomesTheOrderForItsKind) {
  // An NPC is noted by its thingId and other targets by their role id. The selection is replaced
  // by a plain flag, so that the loop can check it for each tapped thing.
  enter(R"(function PlayerModel.OnReachTarget(player, moveType, target)
             note("reached", moveType, moveType == RolePlayer.NPC_TALK and target.thingId or target.data.roleId)
           end
           function ModelSelection.SelectModel(thing, selected) thing._selected = selected end)");
  // The change is made before the thing is added, so the thing is built with its final kind and
  // type.
  auto add = [](int64_t id, auto change) {
    auto data = monsterData(id, at(0.5f));
    change(*data);
    return &the<ThingUtil>().addAnimal(data);
  };
  AnimalPlayer* dead = add(4, [](AnData&) {});
  dead->isDead = true;
  const std::pair<ThingPlayer*, const char*> taps[] = {
      {add(2, [](AnData& data) { data.kind = AnKind::NPC, data.cid = "801"; }), "reached 7 801;"},
      {add(3, [](AnData& data) { data.monsterType = 4; }), "reached 3 3;"},
      {dead, ""},
      {add(5, [](AnData& data) { data.kind = AnKind::BiaoChe; }), "reached 5 5;"},
      {&addUser(6, at(1)), ""},
      {&player(), ""},
  };
  for (const auto& [tapped, expected] : taps) {
    player().clickThing(*tapped);
    EXPECT_EQ(notes(), expected) << tapped->data()->roleId;
    // A tap selects even where no order follows, as with the dead monster, the other player and
    // the own one.
    EXPECT_TRUE(tapped->selected());
  }
  EXPECT_EQ(the<GlobalVar>().selectedId, 6) << "the peaceful player";
}

TEST_F(Orders, ARushSkillWalksRushesAndAttacks) {
  // Column 8 blocks x from 16 to 18, which is 5 to 3 left of the start, between the player and the
  // target at -6.
  map[10][8] = '#';
  enter();
  const struct {
    const char* what;
    float target;
    bool rushes;
    float endsAt;
  } attacks[] = {
      {"in reach", 1.5f, false, 0},       {"too near to rush", 2.5f, false, 0.5f}, {"within the range", 5, true, 4},
      {"beyond the range", 13, true, 12}, {"behind a wall", -6, false, -5.2f},
  };
  for (const auto& [what, target, rushes, endsAt] : attacks) {
    putAt(start);
    // Attacks reach 2 and rushes go from 3 to 6. A target at 2.5 is too far to hit and too near to
    // rush, so the player walks to 0.5. One at 5 is rushed, ending 1 short at 4; one at 13 is
    // first walked towards until a rush can cover the rest. At -6 the distance would do, but the
    // wall forbids the rush.
    player().fight().currSkill = {.kid = 77, .attackDis = 2, .rushRange = RushRange{3, 6}};
    walk(thing(addMonster(7, at(target))), RolePlayer::FIGHT);
    ticks(15);
    std::vector<int> ids;
    for (const auto& request : requests()) {
      // Walk reports are left out, since only the order of rush and attack counts.
      if (request.id != 10400109) ids.push_back(request.id);
    }
    EXPECT_EQ(ids, rushes ? std::vector({10400117, 10400201}) : std::vector({10400201})) << what;
    EXPECT_NEAR(x(), endsAt, what == std::string("behind a wall") ? 1 : 0.13) << what;
    EXPECT_EQ(player().moveType, RolePlayer::FIGHTING) << what;
  }

  // The start's cell goes from -1 to 1 around it, so both points lie in it and the rush ends at
  // its centre, 0. The centre of the cell behind would be -2.
  putAt(at(-0.9f));
  player().Rush(at(-0.6f), AnConst::Rush);
  EXPECT_EQ(x(), 0) << "the centre of its own cell, not of the one behind";
}

TEST_F(Orders, ThePlayerFollowsALeader) {
  enter();
  UserPlayer& leader = addUser(2, at(3));
  // Without a follow order, news of the other player's move must not set this one going.
  player().onTargetMoved(leader);
  walkOut();
  EXPECT_EQ(x(), 0) << "it may only be married to it";

  player().moveToObject(Ref<ThingPlayer>(&leader), RolePlayer::FOLLOW);
  leader.setTitlePoint(at(6).x, at(6).y, true);
  player().onTargetMoved(leader);
  walkOut();
  const float followed = x();
  EXPECT_GT(followed, 0);
  leader.setTitlePoint(30, 21, true);
  player().onTargetMoved(leader);
  // The leader goes before the follower has taken a step towards the new place, and that walk must
  // not happen.
  player().onTargetGone(leader);
  walkOut();
  EXPECT_EQ(x(), followed);
}

TEST_F(Orders, AFollowerSetsOffAnewOnlyWhenItsLeaderGoesElsewhere) {
  enter();
  UserPlayer& leader = addUser(2, at(4));
  settle();
  leader.AddFollower(player());
  // The second round repeats the first exactly. The leader's last destination mustn't be kept, or
  // the follower would take the same place for old news and stay.
  for (const char* round : {"once", "again, to the same place"}) {
    SCOPED_TRACE(round);
    putAt(start);
    leader.setTitlePoint(at(4).x, at(4).y, true);
    player().moveToObject(thing(leader), RolePlayer::FOLLOW);
    leader.follow({at(6), at(8), at(10), at(12), at(14)});
    ticks(1);
    // The first report is the walk to the leader's place at 4, the second the new walk to 6 once
    // the leader has set off.
    EXPECT_EQ(reports(), "2 4|2 4 6|");
    ticks(150);
    // The leader moves through many ticks, but the follower may set off anew only for a new
    // destination and not on each tick.
    EXPECT_LT(requests<Proto10400109>().size(), 10u);
    EXPECT_NEAR(x(), 14, 1);
  }
  putAt(start);
  leader.setTitlePoint(at(11).x, at(11).y, true);
  player().moveToObject(thing(leader), RolePlayer::FOLLOW);
  leader.follow({at(14)});
  ticks(150);
  EXPECT_NEAR(x(), 14, 1) << "also when the leader stands again by the time it gets there";
}

TEST_F(Orders, InAutoBattleABlockedCellIsLeftWhereThePlayerLooks) {
  // The wall covers column 12 in every row, x from 24 to 26, with at(4) in its middle. There is no
  // way round it, so only leaving the blocked cell on the left, at yaw -90, can lead to the start.
  for (auto& row : map) row[12] = '#';
  enter();
  the<GlobalVar>().hooking = true;
  auto findsWay = [](float modelYaw) {
    player().model()->setWorldAngles({0, modelYaw, 0});
    return !MoveUtil::gotoPoint(at(4), start, true, true).empty();
  };
  EXPECT_TRUE(findsWay(-90));
  EXPECT_FALSE(findsWay(90)) << "the wrong side of the wall";
}

TEST_F(Orders, TheScriptsKnowTheSpecialNpcs) {
  // An id may be a string or a number, and one that the table lacks reads as 0, as the third noted
  // value shows.
  content[table("specialNpc")] = R"({"MarryNpc": "801040036", "DailyEscortSendNpc": 5})";
  enter();
  lua("note(RolePlayer.MarryNpcId, RolePlayer.DeliveryReceiveNpcId, RolePlayer.LoopTaskNpcId, RolePlayer.FLOW_FUBEN)");
  EXPECT_EQ(notes(), "801040036 5 0 16;");
}

}  // namespace
