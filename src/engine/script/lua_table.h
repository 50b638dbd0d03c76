#pragma once
#include "engine/values/value.h"

struct lua_State;

namespace engine {

class ScriptMachine;

// A table of the scripts that client code holds. It ends with the scripts that it belongs to: then it is empty.
class LuaTable : public ScriptTable {
 public:
  LuaTable(ScriptMachine& machine, int place, const void* address)
      : machine_(machine), place_(place), address_(address) {}
  ~LuaTable() override;

  Value get(const Value& key) const override;
  void set(const Value& key, const Value& value) override;
  Value::List toList() const override;
  Table toTable() const override;

  void push(lua_State* state) const;

 private:
  ScriptMachine& machine_;
  const int place_;
  const void* const address_;
};

}  // namespace engine
