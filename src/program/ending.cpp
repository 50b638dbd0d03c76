#include "program/ending.h"

#include <signal.h>
#include <sys/time.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdint>

#include "engine/script/script_stop.h"

namespace client::ending {
namespace {

constexpr int patience = 10;  // seconds; a connect may block for eight

// What the signal handlers share with the frames.
std::atomic<int> asked = 0, secondsWaited = 0;
std::atomic<bool> signalled = false;

// And from then on each second.
void ringIn(double seconds) {
  constexpr int64_t perSecond = 1'000'000;
  const auto micro = int64_t(std::clamp(seconds, 1e-3, 1e8) * perSecond);
  const itimerval times{.it_interval = {1, 0}, .it_value = {micro / perSecond, micro % perSecond}};
  setitimer(ITIMER_REAL, &times, nullptr);
}

void onRing(int) {
  if (int none = 0; asked.compare_exchange_strong(none, timeRanOut)) return;
  if (++secondsWaited < patience) return scriptStop::ask();
  constexpr char words[] = "The client is stuck and can't end in order\n";
  [[maybe_unused]] auto written = write(STDERR_FILENO, words, sizeof words - 1);
  _exit(asked);
}

void onSignal(int number) {
  if (signalled.exchange(true)) _exit(128 + number);
  if (int none = 0; asked.compare_exchange_strong(none, 128 + number)) ringIn(1);
}

void handle(int number, void (*handler)(int)) {
  struct sigaction action {};
  action.sa_handler = handler;
  action.sa_flags = SA_RESTART;
  sigaction(number, &action, nullptr);
}

}  // namespace

void watch(double seconds) {
  handle(SIGALRM, onRing);
  handle(SIGINT, onSignal);
  handle(SIGTERM, onSignal);
  if (seconds > 0) ringIn(seconds);
}

int code() { return asked; }

void leaveFrames() {
  if (asked) ringIn(1);
  secondsWaited = 0;
  scriptStop::lift();
}

}  // namespace client::ending
