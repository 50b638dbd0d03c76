#pragma once

struct lua_State;

// Stops scripts from outside, without costing them time until then.
namespace engine::scriptStop {

// The script that runs now fails at once, whatever it catches, and so do all later ones. For a signal handler on the
// main thread.
void ask();
bool isAsked();
// Scripts may run again. What the stop has caused doesn't count among the log's failures.
void lift();

// The script machine calls `watch` before its first script and `forget` before its end.
void watch(lua_State* state);
void forget(lua_State* state);

}  // namespace engine::scriptStop
