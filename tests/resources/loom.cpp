#include "resources/downloads/loom.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

#include "engine/log.h"
#include "stepping.h"

using namespace client;
using namespace engine;

namespace {

TEST(Loom, RunsEachActionOnceOnTheMainThread) {
  Stepped stepped;
  std::string order;
  auto& loom = the<Loom>();
  std::thread([&] {
    loom.QueueOnMainThread([&] { order += 'd'; }, 0.1);
    loom.QueueOnMainThread([&] {
      order += 'a';
      loom.QueueOnMainThread([&] { order += 'c'; });
      throw std::runtime_error("broken");
    });
    loom.QueueOnMainThread([&] { order += 'b'; });
  }).join();
  for (const char* expected : {"ab", "abc", "abcd", "abcd"}) {
    passFrames();
    EXPECT_EQ(order, expected);
  }
  EXPECT_TRUE(the<Log>().has("broken"));
}

TEST(Loom, RunsAFewActionsSideBySide) {
  std::atomic<int> running = 0, most = 0, done = 0;
  {
    Services services;
    for (int i = 0; i < 50; ++i) {
      the<Loom>().RunAsync([&] {
        int now = ++running;
        for (int known = most; now > known && !most.compare_exchange_weak(known, now);) {
        }
        std::this_thread::yield();
        --running;
        ++done;
        throw std::runtime_error("nobody hears this");
      });
    }
  }
  EXPECT_EQ(done, 50);
  EXPECT_LE(most, Loom::maxThreads);
}

}  // namespace
