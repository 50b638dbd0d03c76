// The own player from the finger to the socket: taps, the stick, exits and jumps.
#include "app/phone/sdk_interface.h"
#include "app/world_entry.h"
#include "combat/auto_battle/hook_control.h"
#include "core/application/game_manager.h"
#include "core/global_var.h"
#include "engine/device/phone_host.h"
#include "engine/frame/input.h"
#include "engine/log.h"
#include "engine/scenes/node_template.h"
#include "engine/scenes/scenes.h"
#include "engine/values/json.h"
#include "paths/map_util.h"
#include "records/things/an_const.h"
#include "tests/actors/own/own_world.h"
#include "ui/data_utils.h"
#include "world/hud/joystick.h"

using namespace client;

namespace {

// A wall to the right of the start, an exit to its left, and behind it a chain of five jump points.
class Journeys : public OwnWorld {
 protected:
  // The exit and the first jump point are 4 from the start at 21, 21, and the place behind the
  // wall is 5 from it. The thumb is in screen coordinates, the others in the world's.
  static constexpr glm::vec2 exitPoint{17, 21}, firstJump{21, 17}, behindWall{26, 21}, thumb{150, 120};

  Journeys() {
    // A cell is 2 wide, so column 11 in rows 9 to 11 blocks x from 22 to 24 and z from 18 to 24.
    for (int row : {9, 10, 11}) map[row][11] = '#';
    content[table("scene")] = R"({"10100": {"exits": [{"id": 10200, "posX": 17, "posY": 21}]}})";
    content[effect("sceneFX/chuansongzhen")] = "{}";
    // A landing is a plain point or a choice by key. On the way from 201, point 202 takes the
    // entry "201" over "9" and leads to 35, 7; point 203 has no entry for 202 and takes "9" over
    // "8". Point 206 has no landing.
    content[table("scene_effect")] = R"({"10100": [
      {"type": 1, "id": 201, "px": 21, "py": 17, "radius": 1, "endPos": [31, 7]},
      {"type": 1, "id": 202, "px": 31, "py": 7, "radius": 1, "endPos": {"9": [31, 41], "201": ["35", "7"]}},
      {"type": 1, "id": 203, "px": 35, "py": 7, "radius": 1, "endPos": {"9": [39, 7], "8": [31, 41]}},
      {"type": 1, "id": 204, "px": 39, "py": 7, "radius": 1, "endPos": [43, 7]},
      {"type": 1, "id": 205, "px": 43, "py": 7, "radius": 1, "endPos": [47, 7]},
      {"type": 1, "id": 206, "px": 21, "py": 27, "radius": 1, "endPos": {}}]})";
    addScreen();
    enter();
    addStick();
  }

  // Builds a stick and makes it the current one, so a test can call it again after taking the old
  // one away. The root sits so that its local positions equal touch positions, and the box spans 0
  // to 300 by 0 to 200, with the thumb inside.
  void addStick() {
    stick = &NodeTemplate::from(Json::parse(R"({"layer": 5, "position": [-568, -320, 0], "children": [
      {"name": "joystick_touch"}, {"name": "joystick_touchBg", "children": [{"name": "joySelect"}]},
      {"name": "joyNoSelect"},
      {"name": "joystick_box", "layer": 5, "components": [{"class": "Widget", "depth": 1},
        {"class": "BoxCollider", "center": [150, 100, 0], "size": [300, 200, 0]}]}]})"))
                 .make();
    stick->setParent(DataUtils::getUIRootGo(), false);
    lua("LuaUtil.AddJoystick(...)", {stick.get()});
    ticks(2);
  }
  // The offset counts from the thumb's first place and not from the last move; a lift without an
  // offset is therefore back at the thumb.
  static void touchStick(Touch::Phase phase, glm::vec2 offset = {}, int thenTicks = 1) {
    the<Input>().touch(phase, thumb + offset);
    ticks(thenTicks);
  }

  void expectReportsOnFreeGround() {
    // The list must not be empty, or the loop below would pass without checking a point. The
    // hundredth left at each edge allows a path that touches the wall.
    const auto sent = requests<Proto10400109>();
    EXPECT_FALSE(sent.empty());
    for (const auto& report : sent) {
      for (const auto& [x, z] : report.step_list) EXPECT_FALSE(x > 22.01 && x < 23.99 && z > 18.01 && z < 23.99);
    }
  }

  Ref<Node> stick;
};

TEST_F(Journeys, ATapLeadsAroundAWallAndTheServerPutsThePlayerBack) {
  tap(behindWall);
  walkOut();
  EXPECT_LT(glm::distance(player().currentPoint(), behindWall), 0.01f);
  EXPECT_EQ(notes(), "reached 6;");
  expectReportsOnFreeGround();

  // The player stands 5 from the start, far enough for the server's correction to be taken.
  push(Proto50400109{sceneId, start.x, start.y}, -1101);
  EXPECT_EQ(player().getCurrPos(), start);
}

TEST_F(Journeys, TheStickLeadsAroundAWall) {
  touchStick(Touch::began);
  // Pushing right for 30 ticks must end at the wall's edge, x = 22. Pulling down then raises z
  // past the wall's end at 24, and only after that does pushing right lead on.
  touchStick(Touch::moved, {80, 0}, 30);
  EXPECT_LE(player().currentPoint().x, 22);
  touchStick(Touch::moved, {0, -80}, 35);
  EXPECT_GT(player().currentPoint().y, 24);
  touchStick(Touch::moved, {80, 0}, 45);
  touchStick(Touch::lifted);
  walkOut();
  EXPECT_GT(player().currentPoint().x, 24);
  EXPECT_EQ(player().actionType, AnConst::Wait);
  expectReportsOnFreeGround();
}

TEST_F(Journeys, TheKnobFollowsItsFinger) {
  lua("listen('CloseCollect')");
  the<GlobalVar>().isDramaing = true;  // the player stays
  touchStick(Touch::began);
  EXPECT_TRUE(Joystick::isLocation());
  EXPECT_EQ(Joystick::position(), glm::vec2(0));
  EXPECT_LT(glm::distance(glm::vec2(stick->child("joystick_touchBg")->position()), thumb), 0.01f);
  EXPECT_FALSE(stick->child("joyNoSelect")->active());
  touchStick(Touch::moved, {54, 0});
  // 54 pixels give 54 / 50 = 1.08, uncut. The 56 pixels further down give 1 instead of 1.12, so a
  // pull past a limit between the two is cut to length 1.
  EXPECT_NEAR(Joystick::position().x, 1.08, 1e-3);

  // The second finger comes down outside the stick's box, and its later move must not replace the
  // first finger's pull.
  the<Input>().touch(Touch::began, {900, 500}, 1);
  touchStick(Touch::moved, {0, 56});
  the<Input>().touch(Touch::moved, {910, 400}, 1);
  ticks(1);
  EXPECT_NEAR(Joystick::position().y, 1, 1e-3) << "another finger doesn't move it";
  EXPECT_NEAR(stick->child("joystick_touchBg/joySelect")->angles().z, 90 - 39, 0.01);

  the<GlobalVar>().hooking = true;
  the<HookControl>().isPause = true;
  touchStick(Touch::lifted);
  EXPECT_FALSE(Joystick::isLocation());
  EXPECT_EQ(Joystick::position(), glm::vec2(0));
  EXPECT_EQ(stick->child("joystick_touch")->position(), glm::vec3(70, 20, 0));
  EXPECT_EQ(notes(), "CloseCollect nil;CloseCollect nil;");
  // Lifting the finger doesn't end the pause of the hook at once, so the test gives it time.
  ticks(130);
  EXPECT_FALSE(the<HookControl>().isPause);
}

// The stick is hidden, destroyed, or loses only its touch box while the finger is still down. In
// each case the walk must end without a lift.
TEST_F(Journeys, AStickThatGoesUnderTheFingerLetsGo) {
  const Callback<void()> ways[] = {[&] { stick->setActive(false); }, [&] { stick->destroy(); },
                                   [&] { stick->child("joystick_box")->setActive(false); }};
  for (const auto& takeAway : ways) {
    putAt({41, 31});
    touchStick(Touch::began);
    touchStick(Touch::moved, {0, -80}, 5);
    ASSERT_TRUE(player().isMove());
    takeAway();
    ticks(40);
    EXPECT_FALSE(player().isMove() || Joystick::isLocation());
    // The finger goes up before a new stick is made, so that the next round begins with a fresh
    // touch.
    touchStick(Touch::lifted);
    addStick();
  }
}

TEST_F(Journeys, AGamePadPointsTheStickOfAPlayerWhoMayMove) {
  SDKInterface::Create();
  auto direction = [&](const char* text) {
    the<PhoneHost>().send("SDKInterface", "OnMove", text);
    ticks(1);
    return Joystick::position();
  };
  role->vertigo = true;
  EXPECT_EQ(direction("0.5 -1"), glm::vec2(0, 0));
  role->vertigo = false;
  EXPECT_EQ(direction("0.5 -1"), glm::vec2(0.5, -1));
  // A direction is exactly two finite numbers. Other texts are ignored and keep the last
  // direction; they don't set it to zero.
  for (const char* wrong : {"", "1", "1 x", "1 1 1", "nan 1", "1 inf"}) EXPECT_EQ(direction(wrong), glm::vec2(0.5, -1));
  EXPECT_FALSE(Joystick::isLocation());
}

TEST_F(Journeys, AnExitAsksForTheNextSceneOnceOnEntering) {
  // With the arrival hook removed, the notes hold nothing but scene changes.
  lua("listen('sSceneChange') PlayerModel.OnReachTarget = nil");
  auto asks = [&](auto walkThere) {
    walkThere();
    walkOut();
    settle();
    return notes();
  };
  const glm::vec2 beside = exitPoint + glm::vec2(1.5f, 0);
  // The steps build on each other. A player put onto the exit must first leave it: 0.5 away is
  // still inside and 1.5 is outside, so the walk back from there asks, and so does the tap after
  // walking off again.
  putAt(exitPoint);
  EXPECT_EQ(asks([&] { walk(exitPoint + glm::vec2(0.5f, 0)); }), "") << "it has arrived through this one";
  EXPECT_EQ(asks([&] { walk(beside); }), "");
  EXPECT_EQ(asks([&] { walk(exitPoint); }), "sSceneChange 10200;") << "a walk of one leg";
  EXPECT_EQ(asks([&] { walk(start); }), "") << "walking away";
  EXPECT_EQ(asks([&] { tap(exitPoint); }), "sSceneChange 10200;");
}

TEST_F(Journeys, AChainOfJumpsLands) {
  // The function is replaced after listen, so that a landing is noted by its rounded x alone.
  lua("listen('sPlayerJumpOver') function GDispatchNotifyToLua(_, point) note(math.floor(point.x + 0.5)) end");
  tap(firstJump);
  walkOut();
  std::string jumps;
  for (const auto& jump : requests<Proto10400112>()) {
    jumps += fmt::format("{}: step {} to {},{}; ", jump.id, jump.step, jump.pixel_x, jump.pixel_y);
    EXPECT_EQ(jump.scene_id, sceneId);
  }
  // The step grows with each jump but stops at 4, so the fifth jump repeats it.
  EXPECT_EQ(
      jumps,
      "201: step 1 to 31,7; 202: step 2 to 35,7; 203: step 3 to 39,7; 204: step 4 to 43,7; 205: step 4 to 47,7; ");
  EXPECT_EQ(notes(), "31;35;39;43;47;");
  EXPECT_EQ(player().jumpStep(), 0);

  putAt(start);
  walk(at(0, 10));
  EXPECT_EQ(player().currentPoint(), at(0, 10)) << "across a point without a landing";
}

// Each journey is broken off under way. Afterwards nothing may be sent or noted, and nobody may
// still hold the player.
TEST_F(Journeys, LeavingTheWorldInTheMiddleLeavesNothingRunning) {
  const std::pair<const char*, Callback<void()>> journeys[] = {
      {"a tap", [&] { tap(behindWall), ticks(5); }},
      {"an exit", [&] { tap(exitPoint), ticks(20); }},
      {"a jump", [&] { tap(firstJump), ticks(45); }},
      {"the stick",
       [&] {
         touchStick(Touch::began), touchStick(Touch::moved, {0, -80}, 5);
       }},
  };
  for (const auto& [what, begin] : journeys) {
    lua("listen('sSceneChange') listen('sPlayerJumpOver')");
    begin();
    ASSERT_NE(player().getCurrPos(), start) << what;
    const std::weak_ptr<RolePlayer> left = share(&player());
    the<WorldEntry>().ExitScene();
    // What leaving itself sent or noted is thrown away, so only later activity counts.
    requests();
    notes();
    ticks(100);
    EXPECT_TRUE(requests().empty()) << what;
    EXPECT_EQ(notes(), "") << what;
    // Lua frees an object with a finalizer only in the cycle after the one that ran it, hence two
    // collections before the player must be gone.
    lua("collectgarbage() collectgarbage()");
    ticks(1);
    EXPECT_TRUE(left.expired()) << what;

    // The role outlives the scene and has the place where the journey was cut; it goes back to the
    // start for the next round.
    role->px = start.x, role->py = start.y;
    the<WorldEntry>().EnterScene();
    arrive();
    settle();
  }
  EXPECT_EQ(the<Log>().failures, 0);
}

TEST_F(Journeys, AScriptMayLeaveTheWorldFromAnyHook) {
  for (const char* hook : {"OnStartMove", "OnStopMove", "OnReachTarget"}) {
    // The hook removes itself before it leaves the world, so it can't run a second time in the
    // next one.
    lua("local hook, game = ... PlayerModel[hook] = function() PlayerModel[hook] = nil game:ExitScene() end",
        {hook, &GameManager::Instance()});
    player().moveToObject(at(0, 1), RolePlayer::SCENE);
    ticks(20);
    ASSERT_FALSE(the<GlobalVar>().player) << hook;
    // The walk went along z only, so py is the one coordinate to restore.
    role->py = start.y;
    the<WorldEntry>().EnterScene();
    arrive();
    settle();
  }
  EXPECT_EQ(the<Log>().failures, 0);
}

}  // namespace
