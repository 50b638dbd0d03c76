#pragma once
#include <initializer_list>
#include <iterator>
#include <random>

namespace client {

// The same throws for the same seed, with every compiler.
class Dice {
 public:
  explicit Dice(unsigned seed) : random_(seed) {}

  int upTo(int last) { return int(random_() % unsigned(last + 1)); }
  bool oneIn(int count) { return upTo(count - 1) == 0; }
  const auto& anyOf(const auto& list) { return *std::next(std::begin(list), upTo(int(std::size(list)) - 1)); }
  template <class T>
  T oneOf(std::initializer_list<T> values) {
    return anyOf(values);
  }

 private:
  std::mt19937 random_;
};

}  // namespace client
