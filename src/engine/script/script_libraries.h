#pragma once
#include <string>
#include <string_view>

struct lua_State;

namespace engine {

// What every script can use: the language's own libraries without files and programs, `require` for scripts and the
// modules "bit", "socket.core", "cjson" and "cjson.safe", `print` into the log of the scripts, and `IsNil`.
void openLibraries(lua_State* state);

// Pushes a script as a function, or what is wrong with it. Only text: compiled code could do anything.
int loadScript(lua_State* state, std::string_view text, const std::string& name);

}  // namespace engine
