/*
 * Checks the timers that run jobs every so many frames or seconds, and the texts made from
 * countdowns. The fixture's steps() moves the clock on and calls frameHandle once per step, while
 * jobs made by note() write into a shared trace, so one string shows what ran, when and in which
 * order. An expected text such as "|f||f.|" therefore reads as one field per step, with "." for a
 * job's end callback. Most of the tests are about jobs that change the timers while these run.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_transform.h"
#include "engine/log.h"
#include "tests/stepping.h"

using namespace client;

namespace {

class TimersTest : public testing::Test {
 protected:
  // What ran, one text per step: "a b | a".
  std::string steps(int count, double secondsEach = 1.01) {
    trace.clear();
    for (int i = 0; i < count; ++i) {
      if (i > 0) trace += "|";
      // The default is a little over a second, so that a seconds timer steps at each pass just as
      // the frame timer does.
      the<Clock>().advance(secondsEach);
      the<FrameTimerManager>().frameHandle();
    }
    return trace;
  }
  Tick note(std::string name) {
    return [this, name] { trace += name; };
  }
  FrameTimer& frames() { return FrameTimerManager::getInstance("default"); }
  TimerFrame& seconds() { return FrameTimerManager::seconds(); }

  std::string trace;  // outlives what writes to it
  Stepped stepped;
};

TEST_F(TimersTest, JobsRunEverySoManyStepsAndThenEnd) {
  // A repeat of 0 runs without end; otherwise the end callback follows the last run. Frames wait
  // out the delay first: delay 2 runs at steps 3 and 5. Seconds run when the delay is reached:
  // delay 2 runs at steps 2 and 4.
  struct Case {
    int delay, repeat;
    const char *frames, *seconds;
  } cases[] = {
      {0, 0, "f|f|f|f|f|f|f", "f|f|f|f|f|f|f"},
      {1, 0, "|f|f|f|f|f|f", "f|f|f|f|f|f|f"},
      {3, 1, "|||f.|||", "||f.||||"},
      {2, 2, "||f||f.||", "|f||f.|||"},
  };
  for (auto& each : cases) {
    frames().add(each.delay, each.repeat, note("f"), note("."));
    EXPECT_EQ(steps(7), each.frames) << each.delay << " " << each.repeat;
    the<FrameTimerManager>().clear();
    seconds().add(each.delay, each.repeat, note("f"), note("."));
    EXPECT_EQ(steps(7), each.seconds) << each.delay << " " << each.repeat;
    the<FrameTimerManager>().clear();
  }
}

TEST_F(TimersTest, AddingAgainStartsAnewButARunningSecondsJobKeepsItsTime) {
  Tick f = note("f");
  frames().add(3, 0, f);
  seconds().add(3, 0, f);
  EXPECT_EQ(steps(2), "|");
  // Added anew after step 2, the frame job would next be due at step 6, so the "f" at step 3 comes
  // from the seconds.
  frames().add(3, 0, f);
  EXPECT_EQ(steps(3), "f||") << "only that of the seconds";
  frames().remove(f);
  // Here the job is not restarted: it ran at step 3 and runs again at step 6, the first of the
  // next two. A restart would have put it off to step 8.
  seconds().add(3, 0, f);
  EXPECT_EQ(steps(2), "f|");
  // Once removed, the job has no time to keep, so the new one waits its full three steps.
  seconds().remove(f);
  seconds().add(3, 1, f);
  EXPECT_EQ(steps(4), "||f|");
}

TEST_F(TimersTest, ASecondsTimerStepsAtMostOnceForAnyTimeThatPassed) {
  seconds().add(1, 0, note("f"));
  EXPECT_EQ(steps(5, 0.6), "|f||f|") << "steps lie more than a second apart";
  // Ten seconds in one pass give one run, not ten: missed seconds are not made up for.
  EXPECT_EQ(steps(3, 10), "f|f|f");
  the<FrameTimerManager>().clear();
  seconds().add(1, 0, note("f"));
  EXPECT_EQ(steps(1, 0.01), "f") << "a timer made late needs no second to begin";
}

TEST_F(TimersTest, JobsChangeTheListThatTheyRunIn) {
  Tick a = note("a"), c = note("c");
  int runs = 0;
  // Jobs run from the last added to the first, so "c" comes before "b", and "b" can still remove
  // "a" before its turn.
  Tick b = [&] {
    trace += "b";
    if (++runs == 1) {
      frames().remove(a);
      frames().add(0, 1, note("new"));
      // Adding itself during its last run keeps the job alive, so the "." waits for step 2. The
      // job also keeps its place in the list, which is why "new" and "c" run before it there.
      frames().add(0, 1, b, note("."));  // was its last run
    }
  };
  frames().add(0, 0, a, note("-"));
  frames().add(0, 1, b, note("."));
  frames().add(0, 1, c, [&] { frames().add(0, 1, c); });
  // The "-" shows that a removed job still gets its end callback, in the same step.
  EXPECT_EQ(steps(4), "cb-|newcb.||");
}

TEST_F(TimersTest, AJobMayEndAllTimersWhileTheyRun) {
  Tick leave = [&] {
    trace += "leave";
    the<FrameTimerManager>().clear();
    frames().add(0, 0, note("new"));
  };
  frames().add(0, 0, note("a"), note("."));
  frames().add(0, 1, leave, note("."));
  frames().add(0, 0, note("b"), note("."));
  seconds().add(0, 0, note("heartbeat"));
  // After clear neither "a" nor the seconds run in that step, and no end callback is called. The
  // job added after it starts with the next step.
  EXPECT_EQ(steps(2), "bleave|new");
}

TEST_F(TimersTest, AFailingJobHoldsNobodyUpAndRunsAgain) {
  int runs = 0;
  frames().add(0, 0, note("a"));
  frames().add(
      0, 1,
      [&] {
        trace += "f";
        if (++runs == 1) throw std::runtime_error("no such hero");
      },
      [] { throw std::runtime_error("nor its end"); });
  // The run that threw doesn't count towards the repeat of 1, so "f" runs once more and then ends.
  // Its end callback throws as well, which is logged and leaves "a" running.
  EXPECT_EQ(steps(3), "fa|fa|a");
  EXPECT_TRUE(the<Log>().has("no such hero"));
  EXPECT_TRUE(the<Log>().has("FrameTimer.ItemOver exception : \nnor its end"));
}

TEST_F(TimersTest, AJobWhoseTargetEndedIsSweptOut) {
  struct Hero : Object {
    std::string* trace;
    void walk() { *trace += "walk"; }
    void arrive() { *trace += "arrive"; }
  } hero, other;
  hero.trace = other.trace = &trace;
  frames().add(0, 0, Tick::to<&Hero::walk>(&hero), note("."));
  // Same method, different target: this is a second job and doesn't replace the first.
  frames().add(0, 0, Tick::to<&Hero::walk>(&other), Tick::to<&Hero::arrive>(&hero));
  EXPECT_EQ(steps(1), "walkwalk");
  hero.end();
  other.end();
  // The first job's end callback has no target and still writes its ".". The second one's belongs
  // to the ended hero and is left out.
  EXPECT_EQ(steps(2), ".|");
}

TEST_F(TimersTest, CountdownsAsText) {
  EXPECT_EQ(TimeTransform::secondFill(5) + " " + TimeTransform::secondFill(12), "05 12");
  struct Case {
    int seconds;
    const char *minutes, *hours;
  } cases[] = {
      {0, "00:00", "00:00:00"}, {61, "01:01", "00:01:01"}, {3661, "01:01", "01:01:01"}, {360000, "00:00", "100:00:00"}};
  for (auto& each : cases) {
    EXPECT_EQ(TimeTransform::transSeconds5(each.seconds), each.minutes);
    EXPECT_EQ(TimeTransform::transSeconds6(each.seconds), each.hours);
  }
  // 2500 milliseconds are cut down to whole seconds, not rounded up to 3.
  the<Clock>().hold(Clock::Utc(std::chrono::milliseconds(2500)));
  EXPECT_EQ(TimeTransform::GetUnix(), "2");
}

}  // namespace
