#include "engine/script/script_json.h"

#include <fmt/format.h>

#include <cmath>
#include <lua.hpp>

#include "engine/script/script_live_tables.h"
#include "engine/script/script_stack.h"
#include "engine/values/json.h"

namespace engine {
namespace {

constexpr int deepest = 1000;

// How long a table is when it is a list: without gaps, or with so few that nulls may fill them. Otherwise 0.
lua_Integer listLength(lua_State* state, int table) {
  lua_Integer highest = 0, count = 0;
  for (lua_pushnil(state); lua_next(state, table); lua_pop(state, 1), ++count) {
    lua_Integer index = lua_type(state, -2) == LUA_TNUMBER ? lua_tointeger(state, -2) : 0;
    if (index < 1) {
      lua_pop(state, 2);
      return 0;
    }
    highest = std::max(highest, index);
  }
  return highest <= 10 || highest <= 2 * count ? highest : 0;
}

Json toJson(lua_State* state, int index, int depth = 0) {
  switch (lua_type(state, index)) {
    case LUA_TNIL:
      return {};
    case LUA_TBOOLEAN:
      return bool(lua_toboolean(state, index));
    case LUA_TSTRING: {
      size_t size;
      const char* text = lua_tolstring(state, index, &size);
      return std::string_view(text, size);
    }
    case LUA_TNUMBER:
      if (lua_isinteger(state, index)) return lua_tointeger(state, index);
      if (!std::isfinite(lua_tonumber(state, index))) throw JsonError("JSON has no infinite numbers");
      return lua_tonumber(state, index);
    case LUA_TTABLE:
      break;
    case LUA_TLIGHTUSERDATA:
      if (!lua_touserdata(state, index)) return {};
      [[fallthrough]];
    default:
      throw JsonError(fmt::format("JSON has no {}", luaL_typename(state, index)));
  }
  if (depth >= deepest || !lua_checkstack(state, 8)) throw JsonError("the table is nested too deeply");
  makePlain(state, index);
  if (lua_Integer length = listLength(state, index)) {
    Json list = Json::list();
    for (lua_Integer i = 1; i <= length; ++i) {
      lua_rawgeti(state, index, i);
      list.add(toJson(state, lua_gettop(state), depth + 1));
      lua_pop(state, 1);
    }
    return list;
  }
  Json map = Json::map();
  for (lua_pushnil(state); lua_next(state, index); lua_pop(state, 1)) {
    if (!lua_isstring(state, -2)) throw JsonError("a key must be a text or number");
    lua_pushvalue(state, -2);  // the key itself must stay as it is
    map.set(toJson(state, lua_gettop(state)).toText(), toJson(state, lua_gettop(state) - 1, depth + 1));
    lua_pop(state, 1);
  }
  return map;
}

int encode(lua_State* state) {
  return answer(state, "encode", [&] {
    luaL_checkany(state, 1);
    std::string text = toJson(state, 1).toJson();
    lua_pushlstring(state, text.data(), text.size());
    return 1;
  });
}

int decode(lua_State* state) {
  return answer(state, "decode", [&] {
    size_t size;
    const char* text = luaL_checklstring(state, 1, &size);
    push(state, Json::parse({text, size}));
    return 1;
  });
}

// Scripts call it to have lists with many gaps written as objects. Here they always are.
int encodeSparseArray(lua_State*) { return 0; }

constexpr luaL_Reg functions[] = {
    {"encode", encode}, {"decode", decode}, {"encode_sparse_array", encodeSparseArray}, {nullptr, nullptr}};

int callSafely(lua_State* state) {
  lua_pushvalue(state, lua_upvalueindex(1));
  lua_insert(state, 1);
  if (lua_pcall(state, lua_gettop(state) - 1, 1, 0) == LUA_OK) return 1;
  lua_pushnil(state);
  lua_insert(state, -2);
  return 2;
}

}  // namespace

void push(lua_State* state, const Json& json) {
  luaL_checkstack(state, 8, "the JSON is nested too deeply");
  switch (json.kind()) {
    case Json::Kind::null:
      return lua_pushlightuserdata(state, nullptr);
    case Json::Kind::flag:
      return lua_pushboolean(state, json.flag());
    case Json::Kind::integer:
      return lua_pushinteger(state, json.integer());
    case Json::Kind::real:
      return lua_pushnumber(state, json.real());
    case Json::Kind::text:
      lua_pushlstring(state, json.text().data(), json.text().size());
      return;
    case Json::Kind::list: {
      auto items = json.items();
      lua_createtable(state, int(items.size()), 0);
      for (size_t i = 0; i < items.size(); ++i) {
        push(state, items[i]);
        lua_rawseti(state, -2, lua_Integer(i + 1));
      }
      return;
    }
    case Json::Kind::map:
      lua_createtable(state, 0, int(json.entries().size()));
      for (auto& [key, value] : json.entries()) {
        push(state, key);
        push(state, value);
        lua_rawset(state, -3);
      }
      return;
  }
}

int openJson(lua_State* state) {
  luaL_newlib(state, functions);
  lua_pushlightuserdata(state, nullptr);
  lua_setfield(state, -2, "null");
  return 1;
}

int openSafeJson(lua_State* state) {
  openJson(state);
  for (const char* name : {"encode", "decode"}) {
    lua_getfield(state, -1, name);
    lua_pushcclosure(state, callSafely, 1);
    lua_setfield(state, -2, name);
  }
  return 1;
}

}  // namespace engine
