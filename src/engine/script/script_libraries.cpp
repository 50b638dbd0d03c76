#include "engine/script/script_libraries.h"

#include <algorithm>
#include <lua.hpp>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/script/script_json.h"
#include "engine/script/script_live_tables.h"
#include "engine/script/script_log.h"
#include "engine/script/script_machine.h"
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
  the<ScriptLog>().write(LogLevel::info, std::move(line));
  return 0;
}

// True for nil and for an object that has ended since the script got it.
int isNil(lua_State* state) {
  auto* object = objectAt(state, 1);
  lua_pushboolean(state, object ? object->value.isNone() : lua_isnoneornil(state, 1));
  return 1;
}

// Searches a module for `require`: gives the script, or why there is none.
int findScript(lua_State* state) {
  std::string name = luaL_checkstring(state, 1), path = name;
  std::replace(path.begin(), path.end(), '.', '/');
  try {
    if (loadScript(state, machineOf(state).read(path), name) != LUA_OK) return lua_error(state);
  } catch (const std::exception& failure) {
    lua_pushstring(state, failure.what());
  }
  return 1;
}

int unixTime(lua_State* state) {
  lua_pushinteger(state, std::chrono::floor<std::chrono::seconds>(the<Clock>().utc()).time_since_epoch().count());
  return 1;
}
int seconds(lua_State* state) {
  lua_pushnumber(state, the<Clock>().seconds());
  return 1;
}

// Runs once, before any other script, and takes away what reaches the machine we run on.
constexpr const char* preparation = R"(
local findScript, unixTime, seconds = ...

bit = require "bit"
socket = require "socket.core"

local load = load
function _G.load(chunk, name, _, ...) return load(chunk, name, "t", ...) end  -- compiled code could do anything
dofile, loadfile = nil, nil
debug = {traceback = debug.traceback}

local date, time = os.date, os.time
os = {
  clock = seconds,
  date = function(format, at) return date(format, at or unixTime()) end,
  time = function(parts) return parts and time(parts) or unixTime() end,
}

package.searchers[2], package.searchers[3], package.searchers[4] = findScript, nil, nil
package.loadlib, package.searchpath, package.path, package.cpath = nil, nil, nil, nil
package.loaded.os, package.loaded.debug = os, debug
)";

}  // namespace

int loadScript(lua_State* state, std::string_view text, const std::string& name) {
  text = withoutByteOrderMark(text);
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

  luaL_loadstring(state, preparation);
  for (lua_CFunction function : {findScript, unixTime, seconds}) lua_pushcfunction(state, function);
  if (lua_pcall(state, 3, 0, 0) != LUA_OK) throw ScriptError(lua_tostring(state, -1));
}

}  // namespace engine
