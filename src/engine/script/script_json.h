#pragma once

struct lua_State;

namespace engine {

class Json;

// The modules "cjson" and "cjson.safe": JSON texts from and to tables, whole numbers exact. Null is `cjson.null`. The
// safe one gives nil and the reason instead of an error.
int openJson(lua_State* state);
int openSafeJson(lua_State* state);

void push(lua_State* state, const Json& json);

}  // namespace engine
