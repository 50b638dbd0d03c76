#include "engine/script/script_live_tables.h"

#include "engine/script/script_stack.h"
#include "engine/values/live_table.h"

namespace engine {
namespace {

// Their addresses are keys that scripts can't form: in the registry, and in a table that stands for a live one.
const char shownTables = 0, liveMetatable = 0, holderKey = 0, walkKey = 0;

LiveTable& liveAt(lua_State* state, int index) {
  const Value* value = liveTableAt(state, index);
  auto* table = value ? value->get<ScriptTable>() : nullptr;
  if (!table) throw std::invalid_argument("it is no longer the client's");
  return static_cast<LiveTable&>(*table);
}

int readEntry(lua_State* state) {  // table, key
  return answer(state, "table", [&] {
    push(state, liveAt(state, 1).get(valueAt(state, 2)));
    return 1;
  });
}

int writeEntry(lua_State* state) {  // table, key, value
  return answer(state, "table", [&] {
    if (lua_isnil(state, 2)) throw std::invalid_argument("nil is no key");
    liveAt(state, 1).set(valueAt(state, 2), valueAt(state, 3));
    return 0;
  });
}

int countEntries(lua_State* state) {
  return answer(state, "table", [&] {
    lua_pushinteger(state, lua_Integer(liveAt(state, 1).length()));
    return 1;
  });
}

// A walk visits the keys that were there when it began, unless they have gone since: either side may change the table
// meanwhile. It is a table that leads from `walkKey` to the first key, and from each key to the next.
void pushWalk(lua_State* state, const LiveTable& table) {
  Value::List keys = table.keys();
  lua_createtable(state, 0, int(keys.size()));
  lua_pushlightuserdata(state, const_cast<char*>(&walkKey));
  for (auto& key : keys) {
    push(state, key);
    lua_pushvalue(state, -1);
    lua_insert(state, -3);
    lua_rawset(state, -4);
  }
  lua_pop(state, 1);
}

int step(lua_State* state) {  // table, key, walk
  const LiveTable& table = liveAt(state, 1);
  if (lua_isnil(state, 2)) {
    lua_pushlightuserdata(state, const_cast<char*>(&walkKey));
  } else {
    lua_pushvalue(state, 2);
  }
  while (lua_rawget(state, 3) != LUA_TNIL) {
    if (Value entry = table.get(valueAt(state, -1)); !entry.isNone()) {
      push(state, entry);
      return 2;
    }
  }
  return 1;
}

int stepOfPairs(lua_State* state) {
  lua_settop(state, 2);
  lua_pushvalue(state, lua_upvalueindex(1));
  return answer(state, "pairs", [&] { return step(state); });
}

int beginPairs(lua_State* state) {
  return answer(state, "pairs", [&] {
    pushWalk(state, liveAt(state, 1));
    lua_pushcclosure(state, stepOfPairs, 1);
    lua_pushvalue(state, 1);
    return 2;
  });
}

void pushLiveMetatable(lua_State* state) {
  if (lua_rawgetp(state, LUA_REGISTRYINDEX, &liveMetatable) == LUA_TTABLE) return;
  lua_pop(state, 1);
  constexpr luaL_Reg methods[] = {{"__index", readEntry},  {"__newindex", writeEntry}, {"__len", countEntries},
                                  {"__pairs", beginPairs}, {"__metatable", nullptr},   {nullptr, nullptr}};
  luaL_newlib(state, methods);
  lua_pushvalue(state, -1);
  lua_rawsetp(state, LUA_REGISTRYINDEX, &liveMetatable);
}

}  // namespace

// The same list or map is the same table for as long as the scripts hold it.
void pushLiveTable(lua_State* state, const Value& table) {
  const void* place = static_cast<LiveTable*>(table.get<ScriptTable>())->place();
  makeRoom(state);
  pushWeakTable(state, &shownTables);
  const Value* shown = lua_rawgetp(state, -1, place) == LUA_TTABLE ? liveTableAt(state, -1) : nullptr;
  auto* known = shown ? static_cast<LiveTable*>(shown->get<ScriptTable>()) : nullptr;
  if (!known || known->place() != place) {
    lua_pop(state, 1);
    lua_createtable(state, 0, 1);
    pushHolder(state, table);
    lua_rawsetp(state, -2, &holderKey);
    pushLiveMetatable(state);
    lua_setmetatable(state, -2);
    lua_pushvalue(state, -1);
    lua_rawsetp(state, -3, place);
  }
  lua_remove(state, -2);
}

const Value* liveTableAt(lua_State* state, int index) {
  if (!lua_istable(state, index)) return nullptr;
  lua_rawgetp(state, index, &holderKey);
  auto* holder = objectAt(state, -1);
  lua_pop(state, 1);
  return holder ? &holder->value : nullptr;
}

void makePlain(lua_State* state, int index) {
  if (!liveTableAt(state, index)) return;
  index = lua_absindex(state, index);
  const LiveTable& table = liveAt(state, index);
  makeRoom(state);
  lua_newtable(state);
  for (auto& key : table.keys()) {
    push(state, key);
    push(state, table.get(key));
    lua_rawset(state, -3);
  }
  lua_replace(state, index);
}

int nextOfAnyTable(lua_State* state) {
  luaL_checktype(state, 1, LUA_TTABLE);
  lua_settop(state, 2);
  if (!liveTableAt(state, 1)) {
    if (lua_next(state, 1)) return 2;
    lua_pushnil(state);
    return 1;
  }
  return answer(state, "next", [&] {
    if (lua_isnil(state, 2) || lua_rawgetp(state, 1, &walkKey) != LUA_TTABLE) {
      lua_settop(state, 2);
      pushWalk(state, liveAt(state, 1));
      lua_pushvalue(state, -1);
      lua_rawsetp(state, 1, &walkKey);
    }
    return step(state);
  });
}

}  // namespace engine
