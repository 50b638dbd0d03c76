#pragma once
#include <cstdint>

namespace engine {

// The layer of a node, used like a number from 0 to 31. Changes are counted, so that whoever sorts things by their
// layers knows when to sort again.
class Layer {
 public:
  Layer() = default;
  Layer(const Layer&) = default;
  Layer& operator=(const Layer& other) { return *this = other.number_; }
  Layer& operator=(int number) {
    changes_ += number != number_;
    number_ = number;
    return *this;
  }
  operator int() const { return number_; }

  static uint64_t changes() { return changes_; }  // of all layers so far

 private:
  int number_ = 0;
  static inline uint64_t changes_ = 0;
};

}  // namespace engine
