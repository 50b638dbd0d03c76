#include "tests/scripted.h"

#include "core/scripts/lua_manager.h"
#include "tests/client_start.h"
#include "tests/run_script.h"
#include "tests/script_texts.h"

using namespace client;

Scripted::Scripted(Tables tables) {
  listAllScriptClasses();
  restart(std::move(tables));
}

void Scripted::restart(Tables tables) {
  tables.insert({{"lang", ""}, {"errorCode", ""}, {"toolIcon", ""}, {"common", "{}"}});
  tables.insert({"System.Main", "function Main() end"});
  setScriptTexts(tables);
  the<LuaManager>().Start();
}

Value Scripted::run(const std::string& script) { return runScript(script); }

std::string Scripted::tell(const std::string& expressions) {
  return run("local values = table.pack(" + expressions +
             ") for i = 1, values.n do values[i] = tostring(values[i]) end return table.concat(values, ' ')")
      .as<std::string>();
}
