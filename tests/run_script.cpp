#include "tests/run_script.h"

#include <stdexcept>

#include "core/scripts/lua_manager.h"
#include "engine/objects/services.h"

using namespace client;

Value runScript(const std::string& text, const Value::List& arguments) {
  const Value::List compiled = *the<LuaManager>().CallFunction("load", {text});
  auto* function = compiled.front().get<Function>();
  if (!function) throw std::invalid_argument(compiled.back().as<std::string>());
  const Value::List results = function->call(arguments);
  return results.empty() ? Value() : results.front();
}
