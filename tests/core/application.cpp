/*
 * Checks how engine events reach the scripts through GameManager and how Monoo slows the game
 * down. The first test records each script call as text; the second steps frames of 0.01 seconds
 * and compares the time scale, the fixed step and the number of timer ticks.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "core/application/game_manager.h"
#include "core/application/monoo.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/frame/time.h"
#include "engine/scenes/scenes.h"
#include "tests/stepping.h"

using namespace client;

namespace {

class ApplicationTest : public testing::Test {
 protected:
  std::string taken() { return std::exchange(trace, {}); }
  std::string trace;
  Stepped stepped;
};

TEST_F(ApplicationTest, TheScriptsHearOfEachChangeOnce) {
  auto& manager = GameManager::Instance();
  manager.CallFunction = [this](const std::string& name, const Value::List& arguments) {
    trace += fmt::format("{}({}) ", name, arguments.empty() ? "" : arguments[0].as<std::string>());
    return Value::List();
  };
  auto& scenes = the<Scenes>();
  // The game starts out focused, so the first true is no change, and neither is the repeated
  // false.
  for (bool focused : {true, false, false, true}) scenes.tellFocus(focused);
  EXPECT_EQ(taken(), "Game.OnApplicationFocus(False) Game.OnApplicationFocus(True) ");
  for (bool paused : {false, true, true, false}) scenes.tellPause(paused);
  EXPECT_EQ(taken(), "Game.OnApplicationPause(True) Game.OnApplicationPause(False) ");

  the<Application>().orientation = Orientation::LandscapeRight;
  passFrames(2);
  EXPECT_EQ(taken(), "") << "nobody asked";
  manager.checkOrientation = true;
  // Two frames but one message: the orientation is compared with the last one told.
  passFrames(2);
  EXPECT_EQ(taken(), "PanelManager.OnOrientationChange(LandscapeRight) ");

  manager.node().destroyNow();
  EXPECT_EQ(taken(), "Game.OnDestroy() ");
}

TEST_F(ApplicationTest, SlowMotionKeepsThePaceOfTheTimers) {
  GameManager::Instance();
  int ticks = 0;
  FrameTimerManager::getInstance("default").add(0, 0, [&] { ++ticks; });
  auto& time = the<Time>();
  auto after = [&](double seconds) {
    passFrames(int(seconds * 100 + 0.5), 0.01);
    return time.scale;
  };
  // Both times count from the call: slow from 0.5 to 3 seconds, not for 3 seconds after the delay.
  Monoo::Instance().setTimeScale(0.5, 0.2f, 3);
  EXPECT_EQ(after(0.4), 1);
  EXPECT_EQ(after(0.2), 0.2f);
  // The fixed step shrinks with the scale, 0.033 * 0.2 = 0.0066, which keeps the ticks at their
  // real pace.
  EXPECT_NEAR(time.fixedStep, 0.0066, 1e-6);
  EXPECT_EQ(after(2.3), 0.2f);
  EXPECT_EQ(after(0.2), 1);
  EXPECT_NEAR(ticks, 3.1 / 0.033, 2);

  Monoo::Instance().setTimeScale(0, 0.5, 3);
  EXPECT_EQ(after(2), 0.5);
  Monoo::Instance().setTimeScale(1, -1, 2);  // takes the earlier one's place
  // The scale of -1 is held at 0, while the fixed step has to stay above 0.
  EXPECT_EQ(after(1.1), 0) << "the game stands still";
  EXPECT_GT(time.fixedStep, 0);
  EXPECT_EQ(after(1), 1);
  EXPECT_EQ(the<Scenes>().roots().size(), 2u) << "one of each";

  for (int round = 0; round < 4; ++round) {  // however much of a step is left over when it begins
    Monoo::Instance().SetTimeScale(1);
    after(0.01);
    ticks = 0;
    // The step drops to 0.033 * 0.05 = 0.00165, so an unscaled remainder of nearly 0.033 would set
    // off about 20 ticks at once.
    Monoo::Instance().SetTimeScale(0.05f);
    after(0.01);
    EXPECT_LE(ticks, 1);
  }
}

}  // namespace
