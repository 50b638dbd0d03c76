#pragma once
#include <lua.hpp>
#include <stdexcept>

#include "engine/classes/class_info.h"
#include "engine/values/value.h"

namespace engine {

class ScriptMachine;

// Values on the stack of a Lua state: for those who speak with the scripts in Lua's own terms.

ScriptMachine& machineOf(lua_State* state);
void makeRoom(lua_State* state, size_t values = LUA_MINSTACK);  // for more of them; throws when the stack is full
void push(lua_State* state, const Value& value);
Value valueAt(lua_State* state, int index);

// Puts each entry of a list on top of the stack, and calls `take`. It throws for a list with too many gaps: with a few
// entries a script makes Lua count as far as it likes.
template <class Take>
void eachEntry(lua_State* state, int list, Take&& take) {
  constexpr int mostGaps = 1'000'000;
  list = lua_absindex(state, list);
  int gaps = 0;
  for (lua_Integer i = 1, length = lua_Integer(lua_rawlen(state, list)); i <= length; ++i) {
    if (lua_rawgeti(state, list, i) == LUA_TNIL && ++gaps > mostGaps) {
      throw std::invalid_argument("the list has too many gaps");
    }
    take();
    lua_pop(state, 1);
  }
}

// An object or instance as the scripts hold it.
struct ScriptObject {
  const void* mark;
  const ClassInfo* info;  // null when its class is not described
  Value value;
};
ScriptObject* objectAt(lua_State* state, int index);  // null when there is something else
void pushHolder(lua_State* state, const Value& value, const ClassInfo* info = nullptr);  // a new ScriptObject

// Pushes the table that the registry has under this address, made at first need. It keeps none of its values alive.
void pushWeakTable(lua_State* state, const void* key);

// `answer` runs what a script called by this name. `raise` turns a C++ exception into an error of that script.
int raise(lua_State* state, const char* name, const std::exception& failure);
template <class Work>
int answer(lua_State* state, const char* name, Work&& work) {
  try {
    return work();
  } catch (const std::exception& failure) {
    return raise(state, name, failure);
  }
}

}  // namespace engine
