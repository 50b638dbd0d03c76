#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/callbacks.h"
#include "engine/scenes/routine.h"
#include "engine/values/function.h"
#include "engine/values/value.h"

namespace engine {
class ScriptMachine;
}

namespace client {

// The host of the game's scripts: starts them, calls them by name, and ends them before newer ones take their place.
class LuaManager {
 public:
  LuaManager();
  ~LuaManager();

  void Start();  // throws what the first script throws
  void Destroy();
  bool isRunning() const { return lua_ != nullptr; }
  bool isWhole() const { return isWhole_; }  // enough of them has started to lead to a login
  int starts() const { return starts_; }     // how often scripts have started
  bool isBusy() const;                       // a script waits for the present call to return

  // Calls a function by its dotted name. Without such a function there is no list; a script that fails is logged and
  // gives an empty one.
  std::optional<Value::List> CallFunction(std::string_view name, const Value::List& arguments = {});
  std::optional<Value::List> CallModuleFunction(std::string_view module, std::string_view name,
                                                const Value::List& arguments = {});
  // Without a warning when the function is missing.
  std::optional<Value::List> callIfDefined(std::string_view name, std::span<const Value> arguments);
  std::shared_ptr<Function> GetLuaFunction(std::string_view name);
  std::shared_ptr<ScriptTable> GetLuaTable(std::string_view name);
  std::shared_ptr<ScriptTable> CreateTable();

  // Gives the scripts the remaining classes, one per frame; scripts that start later get them as well.
  void SecondBind();
  void LuaGC();
  size_t references() const;  // how many tables and functions of the scripts client code holds

  Callbacks<> afterEnd;  // the scripts have ended: others may start

  void beforeEnd();

 private:
  void connect();
  void close();
  void forgetFiles();
  void bind();
  Routine bindDeferred();

  std::unique_ptr<ScriptMachine> lua_;  // null while no scripts run
  bool closing_ = false;                // the finalizers of the scripts run
  bool secondBind_ = false;
  bool isWhole_ = false;
  int starts_ = 0;
};

}  // namespace client
