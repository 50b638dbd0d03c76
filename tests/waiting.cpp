#include "waiting.h"

#include <chrono>
#include <stdexcept>
#include <thread>

#include "stepping.h"

using namespace std::chrono_literals;

void waitUntil(const std::function<bool()>& condition, const std::function<void()>& meanwhile) {
  const auto end = std::chrono::steady_clock::now() + 30s;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) throw std::runtime_error("what the test waits for has not come");
    std::this_thread::yield();
    if (meanwhile) meanwhile();
  }
}

void passUntil(const std::function<bool()>& condition) {
  waitUntil(condition, [] {
    std::this_thread::sleep_for(1ms);  // or game time would run away from the others
    passFrames();
  });
}
