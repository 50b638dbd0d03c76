/*
 * Checks that animations call their events at the right time and that effects start over when
 * switched on. A model is built from a JSON template with an Animator and an Ear, whose hear
 * method is the target of the clips' events; frames() then passes frames and returns what was
 * heard in each, divided by "|". Through Ear::answer a test can act from within an event, which is
 * where a clip may be changed, stopped or destroyed under the running Animator.
 */
#include "engine/stage/animator.h"

#include <gtest/gtest.h>

#include "engine/classes/classes.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/loop/engine_classes.h"
#include "engine/scenes/node_copy.h"
#include "engine/scenes/node_template.h"
#include "engine/scenes/scenes.h"
#include "engine/stage/animation.h"
#include "engine/stage/particle_system.h"
#include "engine/values/json.h"
#include "tests/stepping.h"

using namespace engine;

namespace {

struct Ear : Component {
  void hear(const std::string& what) {
    // The text is noted before the answer, as the answer may destroy the node that this Ear is on.
    heard += what;
    if (answer) answer();
  }
  std::string heard;
  std::function<void()> answer;
};
void describe(Class<Ear> c) { c.base<Component>().method<&Ear::hear>("hear"); }

Node& modelWith(const std::string& components) {
  addEngineClasses();
  auto stored = NodeTemplate::from(Json::parse(R"({"components": [)" + components + "]}"));
  // The file name is set by hand because the template comes from a text. Log lines about faults
  // name it.
  stored.file = "hero.prefab";
  return stored.make();
}

// Stepped is a base so that it is ready before the members below, which already build the model.
struct Animators : testing::Test, Stepped {
  // What is heard in each of some frames.
  std::string frames(int count, double seconds = 0.1) {
    std::string trace;
    while (count-- > 0) {
      passFrames(1, seconds);
      trace += std::exchange(ear.heard, "") + "|";
    }
    return trace;
  }

  // The events of "walk" are listed out of order on purpose: they must be called by time, L before
  // R. R lies right at the end of the loop.
  Node& model = modelWith(R"({"class": "Animator", "clips": {
    "0": {"state": "wait", "length": 1, "loop": true},
    "1": {"state": "walk", "length": 0.1, "loop": true, "events": [
      {"time": 0.1, "method": "hear", "argument": "R"}, {"time": 0.05, "method": "hear", "argument": "L"}]},
    "2": {"state": "attack", "length": 0.5, "events": [{"time": 0, "method": "hear", "argument": "a"},
      {"time": 0.3, "method": "hear", "argument": "b"}, {"time": 0.5, "method": "hear", "argument": "c"}]}}})");
  Animator& animator = *model.get<Animator>();
  Ear& ear = model.add<Ear>();
};

TEST_F(Animators, CallEachEventOnceInItsFrame) {
  EXPECT_EQ(animator.state(), "wait");
  animator.setAction(2);
  EXPECT_EQ(frames(2), "a||");
  EXPECT_FLOAT_EQ(animator.progress(), 0.4f);
  // Setting the action that is already playing doesn't restart it: the clip goes on from 0.2
  // seconds, so "b" comes at 0.3 and "c" at 0.5.
  animator.setAction(2);
  EXPECT_EQ(frames(5), "b||c|||");
  EXPECT_EQ(animator.progress(), 1);

  animator.restart();
  animator.setSpeed(4);
  the<Time>().scale = 0.5f;
  // One frame advances the clip by 0.3 * 4 * 0.5 = 0.6 seconds, more than its length of 0.5, so
  // the three events fall into it in order.
  EXPECT_EQ(frames(2, 0.3), "abc||");

  animator.setAction(1);
  // At this pace a frame covers 0.26 seconds, over two rounds of 0.1. The first hears the events
  // from 0.05 to 0.25, the second goes on from 0.3 to 0.5, with none lost or doubled at the
  // border.
  EXPECT_EQ(frames(2, 0.13), "LRLRL|RLRLR|");
}

TEST_F(Animators, ObeyWhatAnEventDoes) {
  animator.setAction(2);
  animator.setSpeed(10);
  // At speed 10 the first frame spans the whole clip. Changing the action at "a" must drop the "b"
  // and "c" that were still due.
  ear.answer = [&] { animator.setAction(0); };
  EXPECT_EQ(frames(2), "a||");

  animator.setAction(2);
  ear.answer = [&] { model.setActive(false); };
  EXPECT_EQ(frames(2), "a||");
  model.setActive(true);
  ear.answer = [&] { animator.setEnabled(false); };
  // Switched on again, the clip continues after the last event it called: "b" comes next, not "a".
  EXPECT_EQ(frames(2), "b||");

  animator.setEnabled(true);
  animator.restart();
  int calls = 0;
  // The answer takes away both the clips and the model while the Animator is still going through
  // the events, so it must touch neither afterwards.
  ear.answer = [&] { ++calls, animator.setClips({}), model.destroyNow(); };
  passFrames(2);
  EXPECT_EQ(calls, 1);
}

TEST_F(Animators, JumpWithoutEventsAlsoInACopy) {
  Animator& copy = *copyOf(model).get<Animator>();
  EXPECT_EQ(copy.clips().at(2).events.at(1).argument, Value("b"));
  EXPECT_FALSE(animator.jumpToEnd("fly"));
  EXPECT_TRUE(animator.jumpToEnd("attack"));
  // A jump skips every event, even "c", which lies exactly at the end.
  EXPECT_EQ(frames(2), "||");
  EXPECT_EQ(animator.state(), "attack");
  EXPECT_EQ(animator.progress(), 1);
}

TEST_F(Animators, TellEachFaultOnceWithTheFile) {
  for (int i = 0; i < 2; ++i) {
    // The second clip is so short that one frame holds about 1e29 rounds, so the rounds can't be
    // gone through one by one. Two models with the same faults show that each fault is told once,
    // not once per model.
    auto& faulty = *modelWith(R"({"class": "Animator", "clips": {"1": {"state": "walk", "length": 0, "loop": true},
      "0": {"state": "wait", "length": 1e-30, "loop": true, "events": [{"time": 0, "method": "sing"}]}}})")
                        .get<Animator>();
    faulty.setAction(7);
    passFrames(2);
    // An action that doesn't exist leaves the current state alone.
    EXPECT_EQ(faulty.state(), "wait");
  }
  for (const char* fault : {"\"walk\" needs a length", "action 7", "\"sing\""})
    EXPECT_EQ(the<Log>().count(fault), 1u) << fault;
  EXPECT_EQ(the<Log>().count("hero.prefab"), 3u);
}

TEST(Effects, BeginAnewWhenTheirNodeIsSwitchedOn) {
  Stepped stepped;
  Node& effect = modelWith(R"({"class": "Animation", "length": 0.25},
                              {"class": "ParticleSystem", "duration": 0.25, "lifetime": 0.2, "loop": false})");
  auto& particles = *effect.get<ParticleSystem>();
  auto after = [&](int frames) {
    passFrames(frames, 0.1);
    return std::array{effect.get<Animation>()->isPlaying(), particles.isPlaying(), particles.hasParticles()};
  };
  EXPECT_EQ(after(2), (std::array{true, true, true}));
  // At 0.3 seconds both have passed their 0.25, but particles born late live on for 0.2 seconds.
  // At 0.5 the last of them are gone.
  EXPECT_EQ(after(1), (std::array{false, false, true}));
  EXPECT_EQ(after(2), (std::array{false, false, false}));
  effect.setActive(false);
  effect.setActive(true);
  EXPECT_EQ(after(1), (std::array{true, true, true}));
  particles.clear();
  // No frame passes here. Clearing takes away the particles but doesn't stop the system.
  EXPECT_EQ(after(0), (std::array{true, true, false}));
}

}  // namespace
