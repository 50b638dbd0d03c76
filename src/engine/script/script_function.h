#pragma once
#include "engine/values/function.h"

struct lua_State;

namespace engine {

class ScriptMachine;

// A function of the scripts that client code holds. It ends with the scripts that it belongs to: then it does nothing.
class ScriptFunction : public Function {
 public:
  ScriptFunction(ScriptMachine& machine, int place, const void* address)
      : machine_(machine), place_(place), address_(address) {}
  ~ScriptFunction() override;

  Value::List call(std::span<const Value> arguments) override;  // throws ScriptError

  void push(lua_State* state) const;

 private:
  ScriptMachine& machine_;
  const int place_;
  const void* const address_;
};

}  // namespace engine
