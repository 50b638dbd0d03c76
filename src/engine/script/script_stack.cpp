/*
 * Carries values between the engine's Value and the stack of a Lua state, `push` in one direction
 * and `valueAt` in the other. Plain values are copied, while objects travel in userdata holders
 * that `objectAt` recognizes by size and mark. A weak table in the registry finds the holder again
 * by the object's identity. Engine functions become C closures around such a holder:
 * `callFunction` opens it for a call, and `valueAt` unwraps it when the function comes back.
 */
#include "engine/script/script_stack.h"

#include <climits>

#include "engine/classes/classes.h"
#include "engine/script/script_classes.h"
#include "engine/script/script_live_tables.h"
#include "engine/script/script_machine.h"

namespace engine {
namespace {

const char mark = 0;  // its address tells our objects from those of other modules

// Runs behind each engine function that scripts hold; its only upvalue is the holder that `push`
// put there. Exceptions leave through `answer` as script errors.
int callFunction(lua_State* state) {
  return answer(state, "callback", [&] {
    auto function = objectAt(state, lua_upvalueindex(1))->value.share<Function>();
    if (!function) return 0;  // the caller is a finalizer, and the callback's own has run before it
    Value::List arguments;
    for (int i = 1, count = lua_gettop(state); i <= count; ++i) arguments.push_back(valueAt(state, i));
    Value::List results = function->call(arguments);
    // Lua guarantees a C function only a few free slots, and the callback may return more values
    // than that.
    makeRoom(state, results.size());
    for (auto& result : results) push(state, result);
    return int(results.size());
  });
}

// The same object is always the same script value.
void pushObject(lua_State* state, const Value& value) {
  // Only the address counts: it is the key of the weak table in the registry.
  static const char heldObjects = 0;
  const void* identity = value.identity();
  makeRoom(state);
  pushWeakTable(state, &heldObjects);
  if (lua_rawgetp(state, -1, identity) == LUA_TUSERDATA) {
    // Takes the weak table away from under the holder, so that just one value is added.
    lua_remove(state, -2);
    if (value.share<Object>()) objectAt(state, -1)->value = value;  // from now on they keep it alive
    return;
  }
  lua_pop(state, 1);
  auto* object = value.get<Object>();
  auto* info = object ? the<Classes>().of(*object) : nullptr;
  pushHolder(state, value, info);
  // Setting the entry pops a value, so the table gets a copy and the holder itself stays for the
  // caller. Below the two lies the table, at -3.
  lua_pushvalue(state, -1);
  lua_rawsetp(state, -3, identity);
  lua_remove(state, -2);
}

}  // namespace

void pushHolder(lua_State* state, const Value& value, const ClassInfo* info) {
  // Lua hands out raw memory, so the object is constructed in place, and before it gets a
  // metatable whose functions could reach it.
  new (lua_newuserdatauv(state, sizeof(ScriptObject), 0)) ScriptObject{&mark, info, value};
  pushMetatable(state, info);
  lua_setmetatable(state, -2);
}

// The mode "v" makes the values weak: an entry goes once its value is collected, so the table can
// serve as a cache.
void pushWeakTable(lua_State* state, const void* key) {
  if (lua_rawgetp(state, LUA_REGISTRYINDEX, key) == LUA_TTABLE) return;
  lua_pop(state, 1);
  lua_newtable(state);
  lua_newtable(state);
  lua_pushliteral(state, "v");
  lua_setfield(state, -2, "__mode");
  lua_setmetatable(state, -2);
  lua_pushvalue(state, -1);
  lua_rawsetp(state, LUA_REGISTRYINDEX, key);
}

// Never returns, since both ways raise a Lua error; the int only suits callers that return it.
// Other failures get the script's position and the name in front, as in "callback: some failure".
int raise(lua_State* state, const char* name, const std::exception& failure) {
  if (dynamic_cast<const ScriptError*>(&failure)) {  // of a script that we called, and tells already where
    lua_pushstring(state, failure.what());
    return lua_error(state);
  }
  return luaL_error(state, "%s: %s", name, failure.what());
}

// The state's extra space holds a pointer to the machine. Lua copies that space from the main
// thread into each new coroutine, so this works in all of them.
ScriptMachine& machineOf(lua_State* state) { return **static_cast<ScriptMachine**>(lua_getextraspace(state)); }

ScriptObject* objectAt(lua_State* state, int index) {
  auto* object = static_cast<ScriptObject*>(lua_touserdata(state, index));
  // The size is compared before the mark is read. Light userdata has the length 0, so a foreign
  // pointer is never followed.
  return object && lua_rawlen(state, index) == sizeof(ScriptObject) && object->mark == &mark ? object : nullptr;
}

// Lua takes the number as an int, so larger ones are refused before the conversion could change
// them.
void makeRoom(lua_State* state, size_t values) {
  if (values > INT_MAX || !lua_checkstack(state, int(values))) throw ScriptError("stack overflow");
}

// Adds one value on top. Lists and tables call it again for their entries and rely on that when
// they count back to their own table.
void push(lua_State* state, const Value& value) {
  using Kind = Value::Kind;
  switch (value.kind()) {
    case Kind::none:
      return lua_pushnil(state);
    case Kind::flag:
      return lua_pushboolean(state, *value.get<bool>());
    case Kind::int32:
      return lua_pushinteger(state, *value.get<int32_t>());
    case Kind::int64:
      return lua_pushinteger(state, *value.get<int64_t>());
    case Kind::number:
      return lua_pushnumber(state, *value.get<double>());
    case Kind::text: {
      auto& text = *value.get<std::string>();
      lua_pushlstring(state, text.data(), text.size());
      return;
    }
    case Kind::point: {
      auto& point = *value.get<glm::vec3>();
      // Scripts get a new table with x, y and z. Changing it leaves the engine's point as it was.
      lua_createtable(state, 0, 3);
      for (int i = 0; i < 3; ++i) {
        lua_pushnumber(state, point[i]);
        lua_setfield(state, -2, i == 0 ? "x" : i == 1 ? "y" : "z");
      }
      return;
    }
    case Kind::list: {
      auto& list = *value.get<Value::List>();
      // Every level of nesting leaves its table on the stack during the recursion, so each asks
      // for room of its own.
      makeRoom(state);
      lua_createtable(state, int(list.size()), 0);
      for (size_t i = 0; i < list.size(); ++i) {
        push(state, list[i]);
        // Lists begin at 1 in Lua: the entry 0 goes to 1. A none becomes nil and leaves a gap.
        lua_rawseti(state, -2, lua_Integer(i + 1));
      }
      return;
    }
    case Kind::table: {
      auto& table = *value.get<Table>();
      makeRoom(state);
      lua_createtable(state, 0, int(table.size()));
      for (auto& [key, each] : table) {
        lua_pushlstring(state, key.data(), key.size());
        push(state, each);
        lua_rawset(state, -3);
      }
      return;
    }
    case Kind::scriptTable:
      if (auto* table = value.get<LuaTable>()) return table->push(state);
      return pushLiveTable(state, value);
    case Kind::function:
      // A function that came from a script goes back as itself, not wrapped once more.
      if (auto* function = dynamic_cast<ScriptFunction*>(value.get<Function>())) return function->push(state);
      pushObject(state, value);
      lua_pushcclosure(state, callFunction, 1);
      return;
    case Kind::shared:
      // Without a `pushInstance`, or when it declines, the instance is treated like an object.
      if (auto& pushInstance = machineOf(state).pushInstance; pushInstance && pushInstance(state, value)) return;
      [[fallthrough]];
    case Kind::object:
      return pushObject(state, value);
  }
}

Value valueAt(lua_State* state, int index) {
  switch (lua_type(state, index)) {
    case LUA_TBOOLEAN:
      return bool(lua_toboolean(state, index));
    case LUA_TNUMBER: {
      // Lua's own number type decides, not the value: 3 becomes an int32, 3.0 stays a double.
      if (!lua_isinteger(state, index)) return lua_tonumber(state, index);
      lua_Integer number = lua_tointeger(state, index);
      // The smallest fitting kind is taken: 2147483647 gives an int32, 2147483648 an int64.
      if (std::in_range<int32_t>(number)) return int32_t(number);
      return int64_t(number);
    }
    case LUA_TSTRING: {
      size_t size;
      const char* text = lua_tolstring(state, index, &size);
      return std::string(text, size);
    }
    case LUA_TUSERDATA: {
      auto* object = objectAt(state, index);
      // Userdata of other modules reads as none.
      return object ? object->value : Value();
    }
    case LUA_TTABLE:
      if (const Value* live = liveTableAt(state, index)) return *live;
      return machineOf(state).hold<LuaTable>(state, index);
    case LUA_TFUNCTION: {
      // Only `push` makes closures of `callFunction`, so the first upvalue is a holder. Unwrapping
      // it keeps round trips from piling up wrappers.
      if (lua_tocfunction(state, index) != callFunction) return machineOf(state).hold<ScriptFunction>(state, index);
      lua_getupvalue(state, index, 1);
      Value function = objectAt(state, -1)->value;
      lua_pop(state, 1);
      return function;
    }
    default:
      return {};
  }
}

}  // namespace engine
