#include "engine/script/script_machine.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/classes/class_info.h"
#include "engine/script/script_classes.h"
#include "engine/script/script_libraries.h"
#include "engine/script/script_log.h"
#include "engine/script/script_stack.h"
#include "engine/script/script_stop.h"

namespace engine {
namespace {

// Turns what a script raised into a text that tells the way there.
int explain(lua_State* state) {
  const char* text = luaL_tolstring(state, 1, nullptr);
  if (!std::strstr(text, "stack traceback:")) luaL_traceback(state, state, text, 1);
  return 1;
}

// Outside of a protected call only raw access is safe: metamethods may fail.
int getAnyEntry(lua_State* state) {
  lua_gettable(state, 1);
  return 1;
}
int setAnyEntry(lua_State* state) {
  lua_settable(state, 1);
  return 0;
}

// Lua counts how many calls lie inside each other, but not how much of our own stack each of them takes.
void checkOwnStack(lua_State* state) {
  constexpr uintptr_t most = 4 << 20;
  static uintptr_t outermost = 0;
  const auto here = reinterpret_cast<uintptr_t>(__builtin_frame_address(0));
  if (lua_Debug innermost; !lua_getstack(state, 0, &innermost)) outermost = here;
  if (outermost > here && outermost - here > most) throw ScriptError("stack overflow");
}

// Around whatever client code wants of the scripts: leaves Lua's stack as it was, also when something throws.
class StackGuard {
 public:
  explicit StackGuard(lua_State* state) : state_(state), top_(lua_gettop(state)) {
    checkOwnStack(state);
    makeRoom(state);
  }
  ~StackGuard() { lua_settop(state_, top_); }
  StackGuard(const StackGuard&) = delete;
  StackGuard& operator=(const StackGuard&) = delete;

 private:
  lua_State* const state_;
  const int top_;
};

}  // namespace

ScriptMachine::ScriptMachine(Reader read) : read_(std::move(read)), state_(luaL_newstate()) {
  *static_cast<ScriptMachine**>(lua_getextraspace(state_)) = this;
  openLibraries(state_);
  scriptStop::watch(state_);
}

ScriptMachine::~ScriptMachine() {
  endHandles();
  scriptStop::forget(state_);
  lua_close(state_);
  endHandles();  // those that the last words of the scripts made
  if (Services::has<ScriptLog>()) the<ScriptLog>().finish();
}

void ScriptMachine::collectGarbage() { lua_gc(state_, LUA_GCCOLLECT); }

// ---- running

bool ScriptMachine::running() const {
  lua_Debug innermost;
  return lua_getstack(state_, 0, &innermost);
}

Value::List ScriptMachine::runScript(const std::string& name) { return runText(read(name), name); }

Value::List ScriptMachine::runText(std::string_view text, const std::string& name) {
  StackGuard guard(state_);
  int explainer = pushExplainer();
  if (loadScript(state_, text, name) != LUA_OK) throwFailure();
  return callPushed(explainer, {});
}

std::optional<Value::List> ScriptMachine::call(std::string_view name, std::span<const Value> arguments) {
  StackGuard guard(state_);
  int explainer = pushExplainer();
  // What stands in the table of a class for its objects is not the scripts' function of that name.
  if (pushByName(name) && !isMethod(state_, -1)) return callPushed(explainer, arguments);
  return {};
}

Value ScriptMachine::find(std::string_view name) {
  StackGuard guard(state_);
  pushByName(name);
  return valueAt(state_, -1);
}

// False and nil when there is nothing of this name. The tables on the way stay below it.
bool ScriptMachine::pushByName(std::string_view name) {
  int type = lua_rawgeti(state_, LUA_REGISTRYINDEX, LUA_RIDX_GLOBALS);
  while (true) {
    size_t dot = std::min(name.find('.'), name.size());
    type = pushEntry(type, name.substr(0, dot));
    if (type == LUA_TNIL || dot == name.size()) return type != LUA_TNIL;
    name.remove_prefix(dot + 1);
    makeRoom(state_);
  }
}

// Pushes an entry of the value on top of the stack, whose type is given. Returns the type of the entry.
int ScriptMachine::pushEntry(int type, std::string_view key) {
  lua_pushlstring(state_, key.data(), key.size());
  if (type == LUA_TTABLE) {
    int entry = lua_rawget(state_, -2);
    if (entry != LUA_TNIL || !lua_getmetatable(state_, -2)) return entry;
    lua_pop(state_, 2);
    lua_pushlstring(state_, key.data(), key.size());
  }
  return replaceKeyByEntry();
}

// The same with a key on top of the table, in a protected call: metamethods may fail.
int ScriptMachine::replaceKeyByEntry() {
  lua_pushcfunction(state_, getAnyEntry);
  lua_pushvalue(state_, -3);
  lua_rotate(state_, -3, -1);
  if (lua_pcall(state_, 2, 1, 0) == LUA_OK) return lua_type(state_, -1);
  lua_pop(state_, 1);
  lua_pushnil(state_);
  return LUA_TNIL;
}

int ScriptMachine::pushExplainer() {
  lua_pushcfunction(state_, explain);
  return lua_gettop(state_);
}

// Calls the function on top of the stack.
Value::List ScriptMachine::callPushed(int explainer, std::span<const Value> arguments) {
  int first = lua_gettop(state_);
  int count = int(arguments.size());
  makeRoom(state_, arguments.size() + LUA_MINSTACK);
  for (auto& argument : arguments) push(state_, argument);
  int status = lua_pcall(state_, count, LUA_MULTRET, explainer);
  if (status != LUA_OK) throwFailure();
  Value::List results;
  if (int last = lua_gettop(state_); last >= first) {
    results.reserve(size_t(last - first + 1));
    for (int i = first; i <= last; ++i) results.push_back(valueAt(state_, i));
  }
  return results;
}

void ScriptMachine::throwFailure() {
  const char* text = lua_tostring(state_, -1);
  throw ScriptError(text ? text : "unknown");
}

// ---- what the scripts see

// By raw access: scripts like to guard their globals with metamethods that fail.
void ScriptMachine::addClass(const ClassInfo& info, const char* table) {
  int top = lua_gettop(state_);
  lua_pushglobaltable(state_);
  if (table) {
    lua_pushstring(state_, table);
    if (lua_rawget(state_, -2) != LUA_TTABLE) {
      lua_pop(state_, 1);
      lua_newtable(state_);
      lua_pushstring(state_, table);
      lua_pushvalue(state_, -2);
      lua_rawset(state_, -4);
    }
  }
  lua_pushstring(state_, info.name.c_str());
  pushClassTable(state_, info);
  lua_rawset(state_, -3);
  lua_settop(state_, top);
}

void ScriptMachine::addModule(const char* name, int (*open)(lua_State*)) {
  luaL_requiref(state_, name, open, true);
  lua_pop(state_, 1);
}

// ---- tables and functions that client code holds

std::shared_ptr<ScriptTable> ScriptMachine::makeTable() {
  lua_newtable(state_);
  auto table = hold<LuaTable>(state_, -1);
  lua_pop(state_, 1);
  return table;
}

template <class Handle>
std::shared_ptr<Handle> ScriptMachine::hold(lua_State* state, int index) {
  const void* address = lua_topointer(state, index);
  auto& held = handles_[address];
  if (auto living = held.lock()) return std::static_pointer_cast<Handle>(living);
  lua_pushvalue(state, index);
  auto handle = std::make_shared<Handle>(*this, luaL_ref(state, LUA_REGISTRYINDEX), address);
  held = handle;
  return handle;
}
template std::shared_ptr<LuaTable> ScriptMachine::hold(lua_State*, int);
template std::shared_ptr<ScriptFunction> ScriptMachine::hold(lua_State*, int);

void ScriptMachine::release(int place, const void* address) {
  luaL_unref(state_, LUA_REGISTRYINDEX, place);
  handles_.erase(address);
}

void ScriptMachine::endHandles() {
  for (auto& [address, handle] : std::exchange(handles_, {})) {
    if (auto living = handle.lock()) living->end();
  }
}

ScriptFunction::~ScriptFunction() {
  if (!ended()) machine_.release(place_, address_);
}

void ScriptFunction::push(lua_State* state) const { lua_rawgeti(state, LUA_REGISTRYINDEX, place_); }

Value::List ScriptFunction::call(std::span<const Value> arguments) {
  if (ended()) return {};
  StackGuard guard(machine_.state_);
  int explainer = machine_.pushExplainer();
  push(machine_.state_);
  return machine_.callPushed(explainer, arguments);
}

LuaTable::~LuaTable() {
  if (!ended()) machine_.release(place_, address_);
}

void LuaTable::push(lua_State* state) const { lua_rawgeti(state, LUA_REGISTRYINDEX, place_); }

Value LuaTable::get(const Value& key) const {
  if (ended()) return {};
  lua_State* state = machine_.state_;
  StackGuard guard(state);
  push(state);
  engine::push(state, key);
  machine_.replaceKeyByEntry();
  return valueAt(state, -1);
}

void LuaTable::set(const Value& key, const Value& value) {
  if (ended()) return;
  lua_State* state = machine_.state_;
  StackGuard guard(state);
  int explainer = machine_.pushExplainer();
  lua_pushcfunction(state, setAnyEntry);
  push(state);
  engine::push(state, key);
  engine::push(state, value);
  if (lua_pcall(state, 3, 0, explainer) != LUA_OK) machine_.throwFailure();
}

Value::List LuaTable::toList() const {
  if (ended()) return {};
  lua_State* state = machine_.state_;
  StackGuard guard(state);
  push(state);
  Value::List list;
  list.reserve(std::min<size_t>(lua_rawlen(state, -1), 1'000'000));
  eachEntry(state, -1, [&] { list.push_back(valueAt(state, -1)); });
  return list;
}

Table LuaTable::toTable() const {
  if (ended()) return {};
  lua_State* state = machine_.state_;
  StackGuard guard(state);
  push(state);
  Table table;
  for (lua_pushnil(state); lua_next(state, -2); lua_pop(state, 1)) {
    if (lua_isstring(state, -2)) table[*valueAt(state, -2).toText()] = valueAt(state, -1);
  }
  return table;
}

}  // namespace engine
