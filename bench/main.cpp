// Runs all measurements, or those whose name contains one of the arguments.
#include <fmt/format.h>

#include <cstdlib>
#include <stdexcept>
#include <string>
#include <vector>

#include "bench/bench.h"
#include "engine/log.h"

namespace {
struct Group {
  std::string_view name;
  void (*run)();
};
// The Bench objects of other files register before main, in an order between files that C++ leaves
// open. A static inside a function is made at the first call, so the list exists for whichever
// comes first.
std::vector<Group>& groups() {
  static std::vector<Group> all;
  return all;
}
// One count per thread, so allocations on other threads don't show in allocationsIn.
thread_local size_t allocations = 0;
}  // namespace

// Replaces the global operator, and the standard new[] comes through here too. The memory is from
// malloc, so both deletes below must use free.
void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
size_t allocationsSoFar() { return allocations; }

Bench::Bench(std::string_view name, void (*run)()) { groups().push_back({name, run}); }

void expectNoFailure() {
  using engine::Log;
  // Some work, such as that of the refs group, makes no Services, so there may be no log to ask.
  if (!engine::Services::has<Log>() || engine::the<Log>().failures == 0) return;
  const auto& lines = engine::the<Log>().lines();
  throw std::runtime_error(lines.empty() ? "the work has failed" : "the work has failed: " + lines.back().text);
}

void compare(std::string_view what, double ours, std::string_view peerName, double peer, std::string_view unit) {
  fmt::print("  {:<44}{:>12.2f} {:<5}{:>24}{:>12.2f} {:<5}{:>8.2f}x\n", what, ours, unit, peerName, peer, unit,
             ours / peer);
}

void report(std::string_view what, double value, std::string_view unit) {
  fmt::print("  {:<44}{:>12.2f} {}\n", what, value, unit);
}

int main(int count, char** arguments) {
  std::vector<std::string_view> wanted(arguments + 1, arguments + count);
  for (const Group& group : groups()) {
    // A part matches anywhere in the name: "fe" runs both effects and features.
    bool chosen = wanted.empty() || std::any_of(wanted.begin(), wanted.end(), [&](std::string_view part) {
                    return group.name.find(part) != std::string_view::npos;
                  });
    if (!chosen) continue;
    fmt::print("{}\n", group.name);
    group.run();
  }
}
