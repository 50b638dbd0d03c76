#pragma once
#include "engine/values/value.h"

struct lua_State;

namespace engine {

class ScriptMachine;

// A table of the scripts that client code holds. It ends with the scripts that it belongs to: then it is empty.
class ScriptTable : public Object {
 public:
  ScriptTable(ScriptMachine& machine, int place, const void* address)
      : machine_(machine), place_(place), address_(address) {}
  ~ScriptTable() override;

  Value get(const Value& key) const;  // none when missing; lists begin at 1
  void set(const Value& key, const Value& value);

  Value::List toList() const;
  Table toTable() const;  // keys that are numbers become texts

  void push(lua_State* state) const;

 private:
  ScriptMachine& machine_;
  const int place_;
  const void* const address_;
};

}  // namespace engine
