/*
 * Carries calls from the client into the scripts and fetches pet entries from their table.
 */
#include "records/things/script_hooks.h"

#include "core/log_once.h"
#include "core/scripts/lua_manager.h"
#include "engine/log.h"

namespace client {

bool ScriptHook::call(std::span<const Value> arguments) const {
  auto& scripts = the<LuaManager>();
  // Without running scripts no function can be found, so this returns before a missing one would
  // be logged.
  if (!scripts.isRunning()) return false;
  auto results = scripts.callIfDefined(name, arguments);
  if (!results && need == expected) logErrorOnce(fmt::format("The scripts have no function {}", name));
  // Only the first result counts; none, or one that is no flag, is false.
  return results && !results->empty() && results->front().toFlag().value_or(false);
}

std::shared_ptr<ScriptTable> petAppearance(int id) {
  auto table = the<LuaManager>().GetLuaTable("cfg_new_beast_module");
  return table ? table->get(id).share<ScriptTable>() : nullptr;
}

}  // namespace client
