#pragma once
#include "engine/values/value.h"

struct lua_State;

namespace engine {

// Live tables (values/live_table.h) in scripts. A script gets an empty table, whose metamethods read and change the
// entries of the live one.

void pushLiveTable(lua_State* state, const Value& table);
const Value* liveTableAt(lua_State* state, int index);  // null when the table there is a plain one

// For those who read tables by raw access: puts a plain table with the same entries in the place of a live one.
void makePlain(lua_State* state, int index);

int nextOfAnyTable(lua_State* state);  // the scripts' `next`

}  // namespace engine
