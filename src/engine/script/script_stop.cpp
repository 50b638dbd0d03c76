/*
 * Stops running scripts with a Lua hook that raises an error at every instruction. `ask` raises a
 * flag and sets the hook on the main state and the innermost coroutine. Because hooks belong to
 * single coroutines, `watch` replaces Lua's functions that run them, and these keep `innermost` up
 * to date. After `lift` each hook removes itself when it next fires.
 */
#include "engine/script/script_stop.h"

#include <atomic>
#include <lua.hpp>
#include <optional>
#include <utility>

#include "engine/log.h"

namespace engine::scriptStop {
namespace {

// Atomic, as a signal handler may call `ask` between any two steps of the main thread.
std::atomic<bool> asked = false;
std::atomic<lua_State*> mainState = nullptr, innermost = nullptr;  // each coroutine has a hook of its own
std::optional<size_t> failuresBefore;
lua_CFunction plainWrap, plainWrapped;

// The hook stays set after the error, so a script that catches it fails again at its next
// instruction.
void failIfAsked(lua_State* state, lua_Debug*) {
  if (!asked) return lua_sethook(state, nullptr, 0, 0);
  // Only the first error notes the count, before the stop itself can add to it.
  if (!failuresBefore) failuresBefore = the<Log>().failures;
  luaL_where(state, 0);
  lua_pushliteral(state, "stopped, because the client ends");
  lua_concat(state, 2);
  lua_error(state);
}

void setHook(lua_State* state) {
  if (state) lua_sethook(state, failIfAsked, LUA_MASKCOUNT, 1);
}

// Calls one of Lua's functions that let a coroutine run.
int enter(lua_State* coroutine, lua_CFunction plain, lua_State* state) {
  struct Leave {
    lua_State* outer;
    ~Leave() {
      innermost.store(outer, std::memory_order_relaxed);
      // `ask` reaches just the main state and the innermost coroutine. If A runs B, A gets its
      // hook here, when B is left.
      if (asked) setHook(outer);
    }
  } leave{innermost.load(std::memory_order_relaxed)};
  innermost.store(coroutine, std::memory_order_relaxed);
  return plain(state);
}

// Without a coroutine as argument this passes null, which `setHook` ignores, and Lua's own
// function complains.
int resumeOrClose(lua_State* state) {
  return enter(lua_tothread(state, 1), lua_tocfunction(state, lua_upvalueindex(1)), state);
}

// Like Lua's own, it has the coroutine as its first upvalue.
int wrapped(lua_State* state) { return enter(lua_tothread(state, lua_upvalueindex(1)), plainWrapped, state); }

// Lua's `wrap` makes the coroutine; its function is then rebuilt around the same upvalue, where
// `plainWrapped` looks for it.
int wrap(lua_State* state) {
  plainWrap(state);
  plainWrapped = lua_tocfunction(state, -1);
  lua_getupvalue(state, -1, 1);
  lua_pushcclosure(state, wrapped, 1);
  return 1;
}

}  // namespace

void ask() {
  // The flag comes first, because a hook that finds it unset removes itself.
  asked = true;
  setHook(mainState);
  setHook(innermost);
}

bool isAsked() { return asked; }

void lift() {
  asked = false;
  if (auto before = std::exchange(failuresBefore, {})) the<Log>().failures = *before;
}

void watch(lua_State* state) {
  lua_getglobal(state, LUA_COLIBNAME);
  for (const char* name : {"resume", "close"}) {
    lua_getfield(state, -1, name);
    lua_pushcclosure(state, resumeOrClose, 1);
    lua_setfield(state, -2, name);
  }
  lua_getfield(state, -1, "wrap");
  plainWrap = lua_tocfunction(state, -1);
  lua_pushcfunction(state, wrap);
  lua_setfield(state, -3, "wrap");
  lua_pop(state, 2);
  mainState = state;
}

// Clears the pointer only if it still means this state, so another machine's state stays watched.
void forget(lua_State* state) { mainState.compare_exchange_strong(state, nullptr); }

}  // namespace engine::scriptStop
