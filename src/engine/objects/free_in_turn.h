#pragma once
#include <memory>
#include <utility>
#include <vector>

namespace engine {

// Frees what somebody held last. Scripts can put things into each other without end, and each takes from our stack
// while it frees the next: those that lie too deep wait until the first is done.
template <class Holder>
void freeInTurn(Holder held) {
  constexpr int deepest = 500;
  static thread_local int depth = 0;
  static thread_local std::vector<Holder>* waiting = nullptr;
  if (depth == deepest) {
    if (!waiting) waiting = new std::vector<Holder>;
    return waiting->push_back(std::move(held));
  }
  ++depth;
  held = nullptr;
  while (depth == 1 && waiting) std::unique_ptr<std::vector<Holder>>(std::exchange(waiting, nullptr))->clear();
  --depth;
}

}  // namespace engine
