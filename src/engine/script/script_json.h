#pragma once

struct lua_State;

namespace engine {

// The modules "cjson" and "cjson.safe": JSON texts from and to tables, whole numbers exact. The safe one gives nil and
// the reason instead of an error.
int openJson(lua_State* state);
int openSafeJson(lua_State* state);

}  // namespace engine
