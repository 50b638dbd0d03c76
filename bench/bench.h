#pragma once
#include <algorithm>
#include <chrono>
#include <string_view>

// A group of measurements. Each file of this folder has one or more at namespace scope:
//   const Bench paths{"paths", [] { … compare("open field", nanoseconds(…), "recast", nanoseconds(…)); }};
struct Bench {
  Bench(std::string_view name, void (*run)());
};

// Ends the benchmarks with an error when the log counts a failure: the client would go on, and be quick.
void expectNoFailure();

// The time of one of `count` pieces of work that a call of `work` does: the best of several calls. What `prepare` does
// before each of them doesn't count.
template <class Prepare, class Work>
double nanoseconds(size_t count, Prepare&& prepare, Work&& work) {
  double best = 1e300;
  for (int round = 0; round < 5; ++round) {
    prepare();
    auto start = std::chrono::steady_clock::now();
    work();
    best = std::min(best, std::chrono::duration<double, std::nano>(std::chrono::steady_clock::now() - start).count());
    expectNoFailure();
  }
  return best / double(count);
}
template <class Work>
double nanoseconds(size_t count, Work&& work) {
  return nanoseconds(
      count, [] {}, work);
}

// The time of work that can't be repeated.
template <class Work>
double millisecondsOf(Work&& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  const auto end = std::chrono::steady_clock::now();
  expectNoFailure();
  return std::chrono::duration<double, std::milli>(end - start).count();
}

// How often the calling thread has allocated so far.
size_t allocationsSoFar();
template <class Work>
size_t allocationsIn(Work&& work) {
  const size_t before = allocationsSoFar();
  work();
  return allocationsSoFar() - before;
}

// One line: our figure, the peer's, and ours as a part of the peer's. Both come from the same run.
void compare(std::string_view what, double ours, std::string_view peerName, double peer, std::string_view unit = "ns");
// A figure that has no peer.
void report(std::string_view what, double value, std::string_view unit = "ns");

// Keeps the compiler from dropping a result that nobody reads.
template <class T>
void keep(const T& value) {
  asm volatile("" : : "g"(&value) : "memory");
}
