/*
 * Checks the clock that follows the server, the calls made each second and the cool downs built on
 * them. Time moves only when a test advances the Clock, and nothing happens until
 * TimeManager::update() notices another second. Callbacks append to a shared string, with a bar
 * between seconds.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "core/global_var.h"
#include "core/timers/cool_down_manager.h"
#include "core/timers/time_manager.h"
#include "tests/stepping.h"

using namespace client;

namespace {

class ServerClockTest : public testing::Test {
 protected:
  // The first update sets the second that later ones are compared with.
  ServerClockTest() { the<TimeManager>().update(); }
  std::string seconds(int count) {
    trace.clear();
    for (int i = 0; i < count; ++i) {
      if (i > 0) trace += "|";
      the<Clock>().advance(1);
      the<TimeManager>().update();
    }
    return trace;
  }
  Tick note(std::string name) {
    return [this, name] { trace += name; };
  }

  std::string trace;
  Stepped stepped;
};

TEST_F(ServerClockTest, AdvancesByOneForEachChangeOfTheSecond) {
  auto& global = the<GlobalVar>();
  const int start = global.cur_tick;
  auto afterPause = [&](double pause) {
    the<Clock>().advance(pause);
    the<TimeManager>().update();
    return global.cur_tick - start;
  };
  EXPECT_EQ(afterPause(0.4), 0);
  EXPECT_EQ(afterPause(0.7), 1);
  // A jump of 60 seconds adds one, not 60, and must not be missed because the seconds match.
  EXPECT_EQ(afterPause(60), 2) << "the same second of another minute";
  EXPECT_EQ(afterPause(-3600), 3) << "the player set the clock back";

  the<TimeManager>().setServerTime(5000);
  EXPECT_EQ(global.server_tick, 0) << "no game world";
  // The hook may rely on cur_tick having the new time already.
  the<TimeManager>().refreshServerTime = [&] { EXPECT_EQ(global.cur_tick, 5000); };
  the<TimeManager>().setServerTime(5000);
  afterPause(1);
  EXPECT_EQ(global.server_tick, 5000);
  EXPECT_EQ(global.cur_tick, 5001);
  global.cur_tick = INT_MAX;
  afterPause(1);
  // At the upper limit the count stays put instead of overflowing.
  EXPECT_EQ(global.cur_tick, INT_MAX);
}

TEST_F(ServerClockTest, CallsEachSecondWhateverTheCallsDo) {
  auto& manager = the<TimeManager>();
  Tick a = note("a"), b = note("b");
  manager.add([&] {
    trace += "-";
    manager.remove(b);
    manager.add(note("new"));
    throw std::runtime_error("no label");
  });
  manager.add(a);
  manager.add(a);
  manager.add(b);
  // In one round "b" is dropped before its turn, "new" waits for the next second, and the
  // exception doesn't keep "a" from its call. Adding "a" twice gives one call.
  EXPECT_EQ(seconds(2), "-a|-anew");
  manager.dispose();
  manager.add(a);
  manager.remove(a);
  manager.add(a);
  EXPECT_EQ(seconds(2), "a|a");

  manager.add([&] {
    manager.dispose();
    manager.add(b);
    manager.add(a);
  });
  manager.add(b);
  // The old "b" is not called after the dispose; both new entries start a second later.
  EXPECT_EQ(seconds(2), "a|ba") << "what comes after the end is new";
}

class CoolDownTest : public ServerClockTest {
 protected:
  CoolDownTest() {
    cools.registerCoolDown([this](const std::string& id, int percent, int remain, int total) {
      trace += fmt::format("{} {}% {}/{} ", id, percent, remain, total);
      // Starts a cool down from inside a listener, while the manager is going through its list.
      if (percent == 100 && id == "again") cools.startCoolDown("after", 1, 1);
    });
  }
  CoolDownManager cools;
};

TEST_F(CoolDownTest, TellsItsListenersEachSecond) {
  cools.startCoolDown("a", 10, 0);
  cools.startCoolDown("too long", 20, 10);
  // Nothing is told of "too long", whose 20 seconds left exceed its total of 10.
  EXPECT_EQ(trace, "a 33% 10/0 ");
  cools.clearCoolByKind({"a", "b"});
  EXPECT_TRUE(cools.canUse("a") && cools.canUse("too long"));
  cools.startCoolDown("b", 3, 3);
  cools.startCoolDown("again", 2, 3);
  // The percentage is the part that has passed: 1 of 3 left gives 66. "after" is announced at once
  // with 0% but first counts down in the next second.
  EXPECT_EQ(seconds(5), "again 66% 1/3 b 33% 2/3 |again 100% 0/3 after 0% 1/1 b 66% 1/3 |after 100% 0/1 b 100% 0/3 ||");
  cools.startCoolDown("b", 1, 1);
  EXPECT_EQ(seconds(2), "b 100% 0/1 |") << "counts again after a rest";
}

TEST_F(CoolDownTest, AnEndIsForgottenWhenItIsOver) {
  the<GlobalVar>().cur_tick = 100;
  cools.SetCoolData("a", 101);
  EXPECT_FALSE(cools.CanUse("a"));
  // The end itself is already free: the tick 101 is no longer within a cool down until 101.
  the<GlobalVar>().cur_tick = 101;
  EXPECT_TRUE(cools.CanUse("a"));
  EXPECT_FALSE(cools.IsInCool("a"));
  EXPECT_EQ(cools.GetCoolTime("a"), 0);
}

TEST_F(CoolDownTest, TellsNobodyOnceItHasEnded) {
  cools.startCoolDown("a", 5, 5);
  cools.startCoolDown("b", 5, 5);
  cools.registerCoolDown([&](const std::string&, int, int, int) { cools.end(); });
  // The second listener ends everything during the news of "a", so "b" is not told even in that
  // round.
  EXPECT_EQ(seconds(2), "a 20% 4/5 |");
}

}  // namespace
