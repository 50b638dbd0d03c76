#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/script/lua_table.h"
#include "engine/script/script_error.h"
#include "engine/script/script_function.h"

struct lua_State;

namespace engine {

struct ClassInfo;

// Runs scripts. They live in a world of their own, without files and programs, and see of the client what is added
// here. What goes wrong in them reaches the caller as a ScriptError.
class ScriptMachine {
 public:
  // Gives the text of a script by its name, or throws. `require` asks with "/" between the parts of the name.
  using Reader = std::function<std::string(const std::string& name)>;

  explicit ScriptMachine(Reader read = {});
  ~ScriptMachine();
  ScriptMachine(const ScriptMachine&) = delete;

  std::string read(const std::string& name) const { return read_(name); }
  Value::List runScript(const std::string& name);
  Value::List runText(std::string_view text, const std::string& name = "text");
  bool running() const;  // some script waits for us to return, be it a metamethod or a finalizer

  // A global by its name, or what stands in tables by names joined with "."; none when missing.
  Value find(std::string_view name);
  // Calls the function that `find` gives for this name; no result when there is none.
  std::optional<Value::List> call(std::string_view name, std::span<const Value> arguments = {});
  std::shared_ptr<ScriptTable> makeTable();

  // From now on the scripts see this class by its name, as a global or in a global table.
  void addClass(const ClassInfo& info, const char* table = nullptr);
  // Adds a module that is written against Lua's C interface, as a global and for `require`.
  void addModule(const char* name, int (*open)(lua_State*));

  void collectGarbage();
  size_t references() const { return handles_.size(); }  // the tables and functions that client code holds

  // Pushes instances of classes that the engine doesn't know, in a form that the scripts can read. False for a class
  // that this function doesn't know either.
  std::function<bool(lua_State* state, const Value& instance)> pushInstance;

 private:
  friend class ScriptFunction;
  friend class LuaTable;
  friend Value valueAt(lua_State* state, int index);

  template <class Handle>
  std::shared_ptr<Handle> hold(lua_State* state, int index);
  void release(int place, const void* address);
  void endHandles();

  int pushExplainer();
  Value::List callPushed(int explainer, std::span<const Value> arguments);
  bool pushByName(std::string_view name);
  int pushEntry(int type, std::string_view key);
  int replaceKeyByEntry();
  [[noreturn]] void throwFailure();

  Reader read_;
  lua_State* state_;
  // Tables and functions that client code holds, by address: the same one always has the same handle.
  std::unordered_map<const void*, std::weak_ptr<Object>> handles_;
};

}  // namespace engine
