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

// The value for the scripts, with its lists and maps shared instead of copied, at any depth. They see a cached table
// like this.
Value live(const Json& json);
// How often scripts have changed such lists and maps: whatever was worked out of one before the last change may be old.
int64_t changesOfLive();
// Scripts may change a table that a call is reading while it waits for them: what they have taken out of one stays
// until the main loop calls this, at the end of a frame.
void dropReplaced();

template <>
struct Live<Json> {
  static Value of(const Finder<Json>& find) { return live(*find()); }
};

}  // namespace engine
