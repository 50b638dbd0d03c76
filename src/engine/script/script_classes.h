#pragma once

struct lua_State;

namespace engine {

struct ClassInfo;

// How the scripts see a described class: its objects read and write fields and call methods; its own table has `New`,
// the functions and constants, and what is reached without an object.

// Pushes the metatable of the class's objects, or without a class that of instances that have no description.
void pushMetatable(lua_State* state, const ClassInfo* info);
void pushClassTable(lua_State* state, const ClassInfo& info);
bool isMethod(lua_State* state, int index);  // a function of a class that needs an object

}  // namespace engine
