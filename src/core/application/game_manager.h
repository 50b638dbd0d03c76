#pragma once
#include <string>

#include "engine/application.h"
#include "engine/callback.h"
#include "engine/component.h"
#include "engine/value.h"

namespace client {
using namespace engine;

// The application object: drives the timers, and tells the scripts what happens to the application.
class GameManager : public Component {
 public:
  static constexpr StepOrder stepOrder = StepOrder::timers;
  static GameManager& Instance();

  // Filled in by the script host. The first calls a function of the scripts by dotted name and returns its results.
  Callback<Value::List(const std::string& function, const Value::List& arguments)> CallFunction;
  Callback<void()> LuaGC;
  Callback<void()> Reload;      // starts the scripts and the resources anew, on new files
  Callback<void()> SecondBind;  // lets the scripts see the classes that they don't need before the login

  bool checkOrientation = false;  // set by the scripts: whether they want to know when the screen is turned
  Orientation orientation = Orientation::Portrait;

  void onFixedStep() override;
  void onFocus(bool focused) override;
  void onPause(bool paused) override;
  void onDestroy() override;

 private:
  // As last told to the scripts.
  bool isFocus_ = true;
  bool isPause_ = false;
};
void describe(Class<GameManager> c);

}  // namespace client
