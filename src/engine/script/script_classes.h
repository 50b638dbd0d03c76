#pragma once

struct lua_State;

namespace engine {

struct ClassInfo;

// How the scripts see a described class: its objects read and write fields and call methods; its own table has `New`,
// the functions and constants, and what is reached without an object.

void pushMetatable(lua_State* state,
                   const ClassInfo* info);  // of its objects; none: of instances without a description
void pushClassTable(lua_State* state, const ClassInfo& info);
bool isMethod(lua_State* state, int index);  // a function of a class that needs an object

}  // namespace engine
