/*
 * Follows components through their life and compares the order of their calls, then covers fixed
 * steps, failures, scene changes, places, nesting, routines and delayed calls. A Witness writes
 * its calls into the shared trace and may run a test's own action in the middle of one. taken()
 * hands out the trace and empties it, so an expectation covers what happened since the last look.
 */
#include "engine/scenes/scenes.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>

#include "engine/frame/input.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/scenes/node_copy.h"
#include "engine/scenes/node_template.h"
#include "engine/values/json.h"
#include "tests/stepping.h"

using namespace engine;

namespace {

std::string trace;
std::string taken() { return std::exchange(trace, {}); }

// Writes down each call, and does on a call what a test wants.
struct Witness : Component {
  std::function<void(std::string_view call)> then;
  void note(const char* call) {
    trace += node().name + "." + call + " ";
    // Runs a copy, because the action may replace or clear then while it is still running, as
    // a.then = nullptr does below.
    if (auto running = then) running(call);
  }
  void onCreate() override { note("create"); }
  void onEnable() override { note("enable"); }
  void onStart() override { note("start"); }
  void onFixedStep() override { note("step"); }
  void onFrame() override { note("frame"); }
  void onLateFrame() override { note("late"); }
  void onDisable() override { note("disable"); }
  void onDestroy() override { note("destroy"); }
  void onQuit() override { note("quit"); }
};
// Comes before the others in fixed steps; starts and frame calls keep the order of creation.
struct Early : Witness {
  static constexpr StepOrder stepOrder = StepOrder::packets;
};

class ScenesTest : public testing::Test {
 protected:
  // The services of the test before end after its last look and may have left calls in the trace.
  void SetUp() override { trace.clear(); }
  Witness& witness(const char* name) { return the<Scenes>().make(name).add<Witness>(); }
  int steps = 0;  // outlives what counts them
  Stepped stepped;
};

TEST_F(ScenesTest, CallsComeInTheirOrderAlsoForWhatIsMadeMeanwhile) {
  Witness& a = witness("a");
  the<Scenes>().make("early").add<Early>();
  EXPECT_EQ(taken(), "a.create a.enable early.create early.enable ");
  a.then = [&](std::string_view call) {
    if (call == "start") witness("b");
    if (call == "frame") a.then = nullptr, witness("c");
  };
  passFrames();
  // b is made during the starts and still starts in this round. c is made during the frame calls:
  // it gets its start and late call, but no frame call yet.
  EXPECT_EQ(taken(),
            "a.start b.create b.enable early.start b.start early.step a.step b.step "
            "a.frame c.create c.enable early.frame b.frame c.start a.late early.late b.late c.late ");
}

TEST_F(ScenesTest, WhatIsOffBeginsWhenItIsFirstSwitchedOn) {
  Node& parent = the<Scenes>().make("parent");
  parent.setActive(false);
  Witness& a = parent.addChild("a").add<Witness>();
  passFrames();
  EXPECT_EQ(taken(), "");
  // Looking up by path from the scenes passes over what is inactive; asking the parent does not.
  EXPECT_EQ(the<Scenes>().find("a"), nullptr);
  EXPECT_EQ(parent.child("a"), &a.node());
  parent.setActive(true);
  EXPECT_EQ(taken(), "a.create a.enable ");
  a.setEnabled(false);
  // The component is off for this whole frame, so its start waits.
  passFrames();
  a.setEnabled(true);
  passFrames();
  EXPECT_EQ(taken(), "a.disable a.enable a.start a.step a.frame a.late ");
  EXPECT_EQ(the<Scenes>().find("parent/a"), &a.node());
}

TEST_F(ScenesTest, WhatEndsIsGoneAtOnceAndReachableInItsLastCalls) {
  Witness& a = witness("a");
  Witness& below = a.node().addChild("below").add<Witness>();
  Ref<Witness> ref = &a, refBelow = &below;
  passFrames();
  taken();
  a.then = [&](std::string_view call) {
    if (call == "frame") {
      a.node().destroy();
      // The references read as empty as soon as the end is ordered, though the last calls come
      // later.
      EXPECT_FALSE(ref || refBelow || the<Scenes>().find("a"));
    }
    if (call == "destroy") {
      // During the last calls they lead to their components again.
      EXPECT_TRUE(ref && refBelow);
      EXPECT_EQ(ref->node().child("below"), &below.node());
      ref->node().destroy();  // twice is harmless
      ref->node().destroyNow();
      // A component added to an ending node gets no calls: the trace below shows none.
      ref->node().addChild("too late").add<Witness>();
    }
  };
  passFrames();
  EXPECT_EQ(taken(), "a.step below.step a.frame a.disable below.disable a.destroy below.destroy ");
  EXPECT_FALSE(ref || refBelow);
  passFrames();
  EXPECT_EQ(taken(), "");
}

TEST_F(ScenesTest, DestroyNowMakesTheNextLookUpMiss) {
  Witness& a = witness("a");
  Node& node = a.node();
  a.then = [&](std::string_view call) {
    if (call == "step") a.destroyNow();  // from inside itself
  };
  passFrames();
  EXPECT_EQ(node.get<Component>(), nullptr);
  EXPECT_EQ(taken(), "a.create a.enable a.start a.step a.disable a.destroy ");
}

TEST_F(ScenesTest, SiblingsEndAndStayInTheirOrderHoweverManyThereAre) {
  Node& parent = the<Scenes>().make("parent");
  std::vector<Node*> siblings;
  for (int i = 0; i < 100'000; ++i) siblings.push_back(&parent.addChild(std::to_string(i)));
  for (int i : {0, 3, 7}) siblings[size_t(i)]->add<Witness>();
  taken();
  for (size_t i = 0; i < siblings.size(); ++i) {
    // Odd ones end at once and even ones when the frame does, so 3 and 7 are told before 0.
    if (i != 4 && i != 50'000 && i != 99'999) i % 2 ? siblings[i]->destroyNow() : siblings[i]->destroy();
  }
  passFrames();
  EXPECT_EQ(taken(), "3.disable 3.destroy 7.disable 7.destroy 0.disable 0.destroy ");

  auto names = [&] {
    std::string names;
    for (auto& child : parent.children()) names += child->name + " ";
    return names;
  };
  EXPECT_EQ(names(), "4 50000 99999 ");
  siblings[4]->setSiblingIndex(1);
  EXPECT_EQ(names(), "50000 4 99999 ");
  // An index past the end means the last place.
  siblings[4]->setSiblingIndex(9);
  siblings[99'999]->setSiblingIndex(0);
  EXPECT_EQ(names(), "99999 50000 4 ");
  EXPECT_EQ(siblings[4]->siblingIndex(), 2u);
}

TEST_F(ScenesTest, AFailingCallIsLoggedWithItsPlaceAndTheNextOneRuns) {
  witness("bad").then = [](std::string_view call) {
    if (call == "frame") throw std::runtime_error("no such hero");
  };
  witness("good");
  passFrames();
  EXPECT_TRUE(taken().ends_with("bad.frame good.frame bad.late good.late "));
  EXPECT_TRUE(the<Log>().has("onFrame of Witness on \"bad\": no such hero"));
}

TEST_F(ScenesTest, RoundsOfScenesKeepOnlyWhatSurvives) {
  the<Scenes>().make("kept").surviveSceneLoads();
  for (int round = 0; round < 100; ++round) {
    Witness& a = witness("a");
    a.then = [&](std::string_view call) {
      // Something made while the scene ends is cleared by the second leaveScene, so the roots do
      // not pile up.
      if (call == "disable") witness("made at the end");
    };
    a.callLater(Callback<void()>([] {}), 1, 1);
    passFrames();
    the<Scenes>().leaveScene();
    passFrames(2);
    the<Scenes>().leaveScene();
    passFrames();
    EXPECT_EQ(the<Scenes>().roots().size(), 1u);
  }
}

TEST_F(ScenesTest, AtTheEndEverybodyIsToldWhileTheServicesStand) {
  {
    // A second set of services, which ends with this block and makes the last calls then. No frame
    // passes, so there is no start.
    Services client;
    witness("a").then = [](std::string_view call) {
      if (call == "destroy") the<Log>().info("still here");
    };
  }
  EXPECT_EQ(taken(), "a.create a.enable a.quit a.disable a.destroy ");
}

TEST_F(ScenesTest, FixedStepsFollowTheGamesTime) {
  witness("a").then = [&](std::string_view call) { steps += call == "step"; };
  auto& time = the<Time>();
  // At 0.033 a frame of 0.1 seconds earns 3 steps, and so does 0.02 seconds of game time at
  // 0.0066. Sixty seconds would earn about 1800, but the long frame is cut to 10; tiny steps stop
  // at 100 instead of ten million. Stopped or backward time earns none.
  struct Case {
    float scale, fixedStep;
    double frameSeconds;
    int steps;
  } cases[] = {
      {1, 0.033f, 0.1, 3}, {0.2f, 0.0066f, 0.1, 3}, {0, 0.033f, 0.1, 0},
      {1, 0.033f, 60, 10}, {-1, 0.033f, 0.1, 0},    {100, 1e-6f, 0.1, 100},
  };
  for (auto& each : cases) {
    time.scale = each.scale;
    time.fixedStep = each.fixedStep;
    steps = 0;
    passFrames(1, each.frameSeconds);
    // A row with steps may be one off; a row of 0 must be exact.
    EXPECT_NEAR(steps, each.steps, each.steps ? 1 : 0) << each.scale << " for " << each.frameSeconds;
  }
}

TEST_F(ScenesTest, AKeyGoesDownForExactlyOneFixedStep) {
  witness("a").then = [](std::string_view call) {
    if (call == "step") trace += the<Input>().wentDown(Key::escape) ? "(down) " : "(-) ";
  };
  passFrames();
  taken();
  // The press comes before a frame without a step and must wait for the first step after it.
  the<Input>().press(Key::escape);
  passFrames(1, 0.001);  // earns no step
  EXPECT_EQ(taken(), "a.frame a.late ");
  passFrames(1, 0.1);
  EXPECT_EQ(taken(), "a.step (down) a.step (-) a.step (-) a.frame a.late ");
}

TEST_F(ScenesTest, PlacesFollowTheParent) {
  Node& parent = the<Scenes>().make();
  EXPECT_EQ(parent.name, Node::defaultName);
  parent.setPosition({10, 0, 0});
  parent.setScale({2, 2, 2});
  parent.setAngles({0, 90, 0});
  Node& child = parent.addChild();
  child.setPosition({0, 0, 1});  // the parent looks along x
  // The parent's scale turns 1 into 2, so 10 + 2 = 12.
  EXPECT_NEAR(glm::distance(child.worldPosition(), glm::vec3(12, 0, 0)), 0, 1e-5);
  child.setAngles({0, 322, 0});
  EXPECT_EQ(child.angles(), glm::vec3(0, 322, 0));
  child.setParent(nullptr);
  EXPECT_NEAR(glm::distance(child.position(), glm::vec3(12, 0, 0)), 0, 1e-5);
  // 322 + 90 = 412, which is 52 after a full turn: leaving the parent keeps the place in the
  // world.
  EXPECT_NEAR(child.angles().y, 52, 1e-3);
  child.setAngles({90, 0, 90});  // around z first: x goes to y, and from there on to z
  EXPECT_NEAR(glm::distance(child.toWorld({1, 0, 0}), glm::vec3(12, 0, 2)), 0, 1e-5);
  parent.setParent(&child);
  child.setParent(&parent);
  EXPECT_EQ(child.parent(), nullptr) << "no rings";
}

// Takes the name by value, since the routine goes on after the caller's string is gone.
Routine shout(std::string name, double wait) {
  trace += name + "1 ";
  co_await seconds(wait);
  trace += name + "2 ";
  throw std::runtime_error(name + " fails");
}
// A failure in an awaited routine is thrown again where it is awaited.
Routine outer() {
  try {
    co_await shout("inner", 0.05);
  } catch (const std::exception& failure) {
    trace += failure.what();
  }
}

TEST_F(ScenesTest, NodesDontLieInEachOtherWithoutEnd) {
  Node* last = &the<Scenes>().make("root");
  auto nest = [&] {
    for (int i = 0; i < 100'000; ++i) last = &last->addChild();
  };
  EXPECT_THROW(nest(), std::length_error);
  Node& other = the<Scenes>().make("other");
  other.addChild();
  // other brings a child along, so it takes two levels. Below last's parent there is one level
  // left; one node higher both fit.
  other.setParent(last->parent());
  EXPECT_FALSE(other.parent());
  EXPECT_TRUE(the<Log>().has("too many nodes within each other"));
  other.setParent(last->parent()->parent());
  EXPECT_TRUE(other.parent());

  // Three levels, where place has room for two below it. Copying place into itself fails for the
  // same reason.
  const auto stored = NodeTemplate::from(Json::parse(R"({"children": [{"children": [{}]}]})"));
  Node& place = *last->parent()->parent();
  const size_t before = place.children().size();
  EXPECT_THROW(stored.make(&place), std::length_error);
  EXPECT_THROW(copyOf(place, &place), std::length_error);
  EXPECT_EQ(place.children().size(), before) << "nothing half made stays";
  the<Scenes>().find("root")->destroy();
  passFrames();
}

TEST_F(ScenesTest, RoutinesEndWithTheirComponent) {
  Component& owner = the<Scenes>().make().add<Component>();
  Ref<RunningRoutine> a = owner.run(shout("a", 0)), b = owner.run(shout("b", 5)), c = owner.run(shout("c", 5));
  // run goes on to the first wait at once, before a frame passes.
  EXPECT_EQ(taken(), "a1 b1 c1 ");
  passFrames();
  EXPECT_EQ(taken(), "a2 ");
  EXPECT_TRUE(!a && b && the<Log>().has("a fails"));
  b->end();
  passFrames(20, 1);
  EXPECT_EQ(taken(), "c2 ");
  owner.run(outer());
  passFrames(3);
  EXPECT_EQ(taken(), "inner1 inner2 inner fails");
  owner.run(shout("d", 0));
  // Ending the component ends its routine, so d2 is never written.
  owner.destroy();
  passFrames(2);
  EXPECT_EQ(taken(), "d1 ");
}

TEST_F(ScenesTest, LaterCallsRepeatInGameTimeUntilCancelled) {
  Witness& a = witness("a");
  taken();
  auto once = Callback<void()>([] { trace += "once "; });
  auto often = Callback<void()>([] { trace += "often "; });
  // Later calls run even while the component is disabled.
  a.setEnabled(false);
  taken();
  a.callLater(once, 0.1);
  a.callLater(often, 0.1, 0.2);
  // Covers 0.6 seconds: once runs at 0.1, often at 0.1, 0.3 and 0.5.
  passFrames(6, 0.1);
  EXPECT_EQ(taken(), "once often often often ");
  EXPECT_TRUE(!a.isWaiting(once) && a.isWaiting(often));
  a.cancelCall(often);
  passFrames(6, 0.1);
  EXPECT_EQ(taken(), "");
}

}  // namespace
