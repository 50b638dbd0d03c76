#pragma once
#include <cmath>
#include <string>

#include "engine/to_int.h"
#include "engine/values/json.h"

namespace client {

// Values of tables for those who must not fail on them: 12, "12" and "12.0" are the same, and what is no number is 0.
inline int intIn(const Json& cell) { return toInt(cell.toReal().value_or(0)); }
inline float floatIn(const Json& cell) {
  const float number = float(cell.toReal().value_or(0));
  return std::isfinite(number) ? number : 0;
}

// The entry of a map by a number, or of a list at that position; null when there is none.
inline const Json& entryIn(const Json& table, int64_t key) {
  return table.isList() ? table[key] : table[std::to_string(key)];
}

}  // namespace client
