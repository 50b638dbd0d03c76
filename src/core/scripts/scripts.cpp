#include "core/scripts/scripts.h"

#include "core/scripts/lua_manager.h"

namespace client {

void Scripts::tell(std::string_view function, const Value::List& arguments) {
  the<LuaManager>().CallFunction(function, arguments);
}

Value Scripts::ask(std::string_view function, const Value::List& arguments) {
  auto results = the<LuaManager>().CallFunction(function, arguments);
  return results && !results->empty() ? std::move(results->front()) : Value();
}

}  // namespace client
