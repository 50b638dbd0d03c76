#pragma once
#include <cmath>
#include <glm/vec3.hpp>
#include <string>

#include "engine/to_int.h"
#include "engine/values/json.h"

namespace client {

// Lenient readers of table cells, which never throw: 12, "12" and "12.0" are the same, and what is no number is 0.
inline int intIn(const Json& cell) { return toInt(cell.toReal().value_or(0)); }
inline float floatIn(const Json& cell) {
  const float number = float(cell.toReal().value_or(0));
  return std::isfinite(number) ? number : 0;
}

// The entry of a map under a number, or of a list at that position; null when there is none.
inline const Json& entryIn(const Json& table, int64_t key) {
  return table.isList() ? table[key] : table[std::to_string(key)];
}

// A list of x, y and z.
inline glm::vec3 tripleIn(const Json& list) {
  return {floatIn(entryIn(list, 0)), floatIn(entryIn(list, 1)), floatIn(entryIn(list, 2))};
}

}  // namespace client
