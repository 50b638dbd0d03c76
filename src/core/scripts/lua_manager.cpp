#include "core/scripts/lua_manager.h"

#include <utility>

#include "core/application/game_manager.h"
#include "core/hub/app_facade.h"
#include "core/scripts/lua_binder.h"
#include "core/scripts/lua_loader.h"
#include "core/scripts/lua_looper.h"
#include "core/scripts/lua_util.h"
#include "core/tables/config_manager.h"
#include "engine/classes/classes.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_log.h"
#include "engine/script/script_machine.h"

namespace client {
namespace {

// Looked up at each call: scripts that started anew have another function of this name.
class NamedFunction : public Function {
 public:
  explicit NamedFunction(std::string name) : name_(std::move(name)) {}
  Value::List call(std::span<const Value> arguments) override {
    return the<LuaManager>().CallFunction(name_, {arguments.begin(), arguments.end()}).value_or(Value::List());
  }

 private:
  const std::string name_;
};

void addClass(ScriptMachine& scripts, const LuaBinder::Binding& binding) {
  const ClassInfo* info = the<Classes>().find(binding.name);
  if (!info) return logError("The scripts are to see a class {}, and there is none", binding.name);
  scripts.addClass(*info, binding.table);
}

}  // namespace

LuaManager::LuaManager() {
  for (const char* path : {"Lua/Game", "Lua/Base", "Lua/Config"}) the<LuaLoader>().AddLuaPath(path);
}

LuaManager::~LuaManager() = default;

// While the other services stand: the last words of scripts, and the end of what they hold, may need any of them. The
// nodes go first, as they take leave of the scripts.
void LuaManager::beforeEnd() {
  the<Scenes>().beforeEnd();
  close();
}

void LuaManager::Start() {
  if (lua_) Destroy();
  isWhole_ = false;
  forgetFiles();  // before the first start, the loading screen may have read older ones
  connect();
  the<ConfigManager>().Init();
  auto& looper = AppFacade::Instance().AddManager<LuaLooper>();
  lua_ = std::make_unique<ScriptMachine>([](const std::string& name) { return the<LuaLoader>().ReadFile(name); });
  bind();
  if (secondBind_) looper.run(bindDeferred());
  lua_->runScript("System.Main");
  ++starts_;
  try {
    if (!lua_->call("Main")) throw ScriptError("the scripts have no function Main");
    isWhole_ = true;
  } catch (const ScriptError&) {
    isWhole_ = bool(GetLuaFunction("Game.ToLogin"));  // what has failed may be a small thing
    throw;
  }
}

void LuaManager::forgetFiles() {
  the<LuaLoader>().Dispose();
  the<ConfigManager>().Dispose();
}

// Lower rooms call scripts through these hooks, as they can't include this class.
void LuaManager::connect() {
  auto& application = GameManager::Instance();
  application.CallFunction = [](const std::string& name, const Value::List& arguments) {
    return the<LuaManager>().CallFunction(name, arguments).value_or(Value::List());
  };
  application.GetLuaFunction = [](const std::string& name) { return the<LuaManager>().GetLuaFunction(name); };
  application.LuaGC = [] { the<LuaManager>().LuaGC(); };
  the<AppFacade>().tellScripts = [](std::string_view name, const Value& data, const Value& data2, const Value& data3) {
    the<LuaUtil>().DispatchNotify(name, data, data2, data3);
  };
}

void LuaManager::Destroy() {
  AppFacade::Instance().RemoveManager<LuaLooper>();
  close();
  forgetFiles();  // now, as their finalizers may have read some
  afterEnd.call("The end of the scripts");
}

void LuaManager::close() {
  closing_ = true;
  lua_.reset();
  closing_ = false;
}

bool LuaManager::isBusy() const { return closing_ || (lua_ && lua_->running()); }

// ---- calls

std::optional<Value::List> LuaManager::CallFunction(std::string_view name, const Value::List& arguments) {
  auto results = callIfDefined(name, arguments);
  if (lua_ && !results) the<ScriptLog>().warning("There is no function {}", name);
  return results;
}

std::optional<Value::List> LuaManager::CallModuleFunction(std::string_view module, std::string_view name,
                                                          const Value::List& arguments) {
  return CallFunction(fmt::format("{}.{}", module, name), arguments);
}

std::optional<Value::List> LuaManager::callIfDefined(std::string_view name, std::span<const Value> arguments) {
  if (!lua_) return {};
  std::optional<Value::List> results;
  if (!guarded(name, [&] { results = lua_->call(name, arguments); })) return Value::List();
  return results;
}

std::shared_ptr<Function> LuaManager::GetLuaFunction(std::string_view name) {
  if (!lua_ || !lua_->find(name).get<Function>()) return nullptr;
  return std::make_shared<NamedFunction>(std::string(name));
}
std::shared_ptr<ScriptTable> LuaManager::GetLuaTable(std::string_view name) {
  return lua_ ? lua_->find(name).share<ScriptTable>() : nullptr;
}
std::shared_ptr<ScriptTable> LuaManager::CreateTable() { return lua_ ? lua_->makeTable() : nullptr; }

size_t LuaManager::references() const { return lua_ ? lua_->references() : 0; }

void LuaManager::LuaGC() {
  if (lua_) lua_->collectGarbage();
}

// ---- classes

void LuaManager::bind() {
  double start = the<Clock>().seconds();
  auto& binder = the<LuaBinder>();
  if (binder.addModules) binder.addModules(*lua_);
  for (auto& binding : binder.immediate) addClass(*lua_, binding);
  the<ScriptLog>().info("Register lua type cost time: {:.4f}", the<Clock>().seconds() - start);
}

void LuaManager::SecondBind() {
  if (std::exchange(secondBind_, true) || !lua_) return;
  if (auto* looper = LuaLooper::Instance()) looper->run(bindDeferred());  // unless the scripts have destroyed it
}

Routine LuaManager::bindDeferred() {
  for (auto& binding : the<LuaBinder>().deferred) {
    co_await nextFrame();
    addClass(*lua_, binding);
  }
  logInfo("SendBindFinish---");
}

}  // namespace client
