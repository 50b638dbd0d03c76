#pragma once
#include <concepts>
#include <cstdint>
#include <limits>

namespace engine {

// A number cut to an integer, toward zero. What does not fit gives the nearest integer that there is, and "not a
// number" gives 0: a plain cast is undefined for both.
template <std::integral Integer = int32_t>
constexpr Integer toInt(double number) {
  using Limits = std::numeric_limits<Integer>;
  if (number != number) return 0;
  if (number <= double(Limits::min())) return Limits::min();
  if (number >= double(Limits::max())) return Limits::max();
  return Integer(number);
}

}  // namespace engine
