#pragma once
#include "engine/values/json.h"
#include "engine/values/live_table.h"

namespace engine {

template <>
struct Conversion<Json> {
  static constexpr auto name = "JSON value";
  static Value to(const Json& json);                    // a copy
  static std::optional<Json> from(const Value& value);  // a copy too, except of what `live` made
};

// Its lists and maps shared instead of copied, at any depth: a cached table for the scripts.
Value live(const Json& json);

template <>
struct Live<Json> {
  static Value of(const Finder<Json>& find) { return live(*find()); }
};

}  // namespace engine
