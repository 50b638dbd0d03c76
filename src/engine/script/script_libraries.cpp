#include "engine/script/script_libraries.h"

#include <algorithm>
#include <lua.hpp>

#include "engine/clock.h"
#include "engine/script/script_json.h"
#include "engine/script/script_live_tables.h"
#include "engine/script/script_log.h"
#include "engine/script/script_machine.h"
#include "engine/script/script_preparation.h"
#include "engine/script/script_stack.h"
#include "engine/texts/byte_order_mark.h"

namespace engine {
namespace {

int print(lua_State* state) {
  std::string line;
  for (int i = 1, count = lua_gettop(state); i <= count; ++i) {
    line += (i > 1 ? "\t" : "") + std::string(luaL_tolstring(state, i, nullptr));
    lua_pop(state, 1);
  }
  the<ScriptLog>().endLine(line);
  return 0;
}

// Both `io.write` and the method of its output, which is the upvalue.
int write(lua_State* state) {
  const int first = lua_rawequal(state, 1, lua_upvalueindex(1)) ? 2 : 1;
  for (int i = first, count = lua_gettop(state); i <= count; ++i) {
    size_t size;
    const char* text = luaL_checklstring(state, i, &size);
    the<ScriptLog>().append({text, size});
  }
  lua_pushvalue(state, lua_upvalueindex(1));
  return 1;
}

// True for nil and for an object that has ended since the script got it.
int isNil(lua_State* state) {
  auto* object = objectAt(state, 1);
  lua_pushboolean(state, object ? object->value.isNone() : lua_isnoneornil(state, 1));
  return 1;
}

// Searches a module for `require`: gives the script, or why there is none. A folder's own script is its "init".
int findScript(lua_State* state) {
  std::string name = luaL_checkstring(state, 1), path = name, reason;
  std::replace(path.begin(), path.end(), '.', '/');
  for (const char* end : {"", "/init"}) {
    std::string text;
    try {
      text = machineOf(state).read(path + end);
    } catch (const std::exception& failure) {
      if (reason.empty()) reason = failure.what();
      continue;
    }
    if (loadScript(state, text, *end ? name + ".init" : name) != LUA_OK) return lua_error(state);
    return 1;
  }
  lua_pushlstring(state, reason.data(), reason.size());
  return 1;
}

int seconds(lua_State* state) {
  lua_pushnumber(state, the<Clock>().seconds());
  return 1;
}

// These stand before functions of Lua's own, which blame the script's line as long as no other script calls them.

int callOriginal(lua_State* state) { return lua_tocfunction(state, lua_upvalueindex(1))(state); }

void pushUnixTime(lua_State* state) {
  lua_pushinteger(state, std::chrono::floor<std::chrono::seconds>(the<Clock>().utc()).time_since_epoch().count());
}
int date(lua_State* state) {
  lua_settop(state, 2);
  if (lua_isnil(state, 2)) {
    pushUnixTime(state);
    lua_replace(state, 2);
  }
  return callOriginal(state);
}
int time(lua_State* state) {
  if (!lua_isnoneornil(state, 1)) return callOriginal(state);
  pushUnixTime(state);
  return 1;
}

// Without the function itself: it may be one that scripts have no other way to.
int getInfo(lua_State* state) {
  const int results = callOriginal(state);
  if (lua_istable(state, -1)) {
    lua_pushnil(state);
    lua_setfield(state, -2, "func");
  }
  return results;
}

// A live table counts as a plain one, whose copies are plain too.
int metatable(lua_State* state) {
  if (!liveTableAt(state, 1)) return callOriginal(state);
  lua_pushnil(state);
  return 1;
}

void putBefore(lua_State* state, const char* library, const char* name, lua_CFunction function) {
  lua_getglobal(state, library);
  lua_getfield(state, -1, name);
  lua_pushcclosure(state, function, 1);
  lua_setfield(state, -2, name);
  lua_pop(state, 1);
}

// Runs a script of ours with the values on top of the stack.
void run(lua_State* state, std::string_view script, int arguments) {
  luaL_loadbuffer(state, script.data(), script.size(), "=libraries");
  lua_insert(state, -arguments - 1);
  if (lua_pcall(state, arguments, 0, 0) != LUA_OK) throw ScriptError(lua_tostring(state, -1));
}

}  // namespace

int loadScript(lua_State* state, std::string_view text, const std::string& name) {
  text = withoutByteOrderMark(text);
  if (text.starts_with('#')) text.remove_prefix(std::min(text.find('\n'), text.size()));  // names an interpreter
  return luaL_loadbufferx(state, text.data(), text.size(), ("@" + name).c_str(), "t");
}

void openLibraries(lua_State* state) {
  lua_pushboolean(state, true);  // the environment must not lead the search for modules elsewhere
  lua_setfield(state, LUA_REGISTRYINDEX, "LUA_NOENV");
  constexpr luaL_Reg libraries[] = {
      {LUA_GNAME, luaopen_base},          {LUA_LOADLIBNAME, luaopen_package},
      {LUA_COLIBNAME, luaopen_coroutine}, {LUA_TABLIBNAME, luaopen_table},
      {LUA_STRLIBNAME, luaopen_string},   {LUA_MATHLIBNAME, luaopen_math},
      {LUA_UTF8LIBNAME, luaopen_utf8},    {LUA_OSLIBNAME, luaopen_os},
      {LUA_DBLIBNAME, luaopen_debug},     {"cjson", openJson},
      {"cjson.safe", openSafeJson},
  };
  for (auto& [name, open] : libraries) {
    bool global = std::string_view(name).find('.') == std::string_view::npos;
    luaL_requiref(state, name, open, global);
    lua_pop(state, 1);
  }
  lua_register(state, "print", print);
  lua_register(state, "next", nextOfAnyTable);
  lua_register(state, "IsNil", isNil);

  lua_getglobal(state, LUA_DBLIBNAME);
  for (const char* name : {"getinfo", "getupvalue", "upvaluejoin"}) lua_getfield(state, 1, name);
  lua_remove(state, 1);

  putBefore(state, LUA_OSLIBNAME, "date", date);
  putBefore(state, LUA_OSLIBNAME, "time", time);
  putBefore(state, LUA_DBLIBNAME, "getinfo", getInfo);
  putBefore(state, LUA_GNAME, "getmetatable", metatable);
  for (lua_CFunction function : {findScript, seconds}) lua_pushcfunction(state, function);
  lua_newtable(state);
  lua_pushvalue(state, -1);
  lua_pushcclosure(state, write, 1);
  run(state, sandbox, 4);
  run(state, olderLua, 3);
}

}  // namespace engine
