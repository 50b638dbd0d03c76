#pragma once
#include <memory>
#include <string>

#include "engine/device/application.h"
#include "engine/objects/callback.h"
#include "engine/scenes/component.h"
#include "engine/values/value.h"

namespace client {

// The application object: drives the timers, and tells the scripts what happens to the application.
class GameManager : public Component {
 public:
  static constexpr StepOrder stepOrder = StepOrder::timers;
  static GameManager& Instance();

  void Init();  // starts the scripts
  // Ends the scripts and starts the newest ones. While a script runs, this waits for the next frame.
  void Reload();
  // A new object of a scripts' class, with these entries; null when there is no such class.
  std::shared_ptr<ScriptTable> CreateTable(const std::string& className, const Table& entries);

  // Filled in by the script host. `CallFunction` calls a function of the scripts by dotted name and returns its
  // results.
  Callback<Value::List(const std::string& function, const Value::List& arguments)> CallFunction;
  // Null when the scripts have no such function.
  Callback<std::shared_ptr<Function>(const std::string& function)> GetLuaFunction;
  Callback<void()> LuaGC;

  bool checkOrientation = false;  // set by the scripts: whether they want to know when the screen is turned
  Orientation orientation = Orientation::Portrait;

  void onCreate() override;
  void onFixedStep() override;
  void onFocus(bool focused) override;
  void onPause(bool paused) override;
  void onDestroy() override;

 private:
  void reloadIfAsked();

  // As last told to the scripts.
  bool isFocus_ = true;
  bool isPause_ = false;
  bool reloadAsked_ = false;
};
void describe(Class<GameManager> c);

}  // namespace client
