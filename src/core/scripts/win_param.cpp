#include "core/scripts/win_param.h"

#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"

namespace client {

std::shared_ptr<ScriptTable> WinParam::GetTable() {
  if (data.isNone()) data = the<LuaManager>().CreateTable();
  return data.share<ScriptTable>();
}

void describe(Class<WinParam> c) {
  c.constructor<std::string>()
      .constructor<std::string, int>()
      .constructor<std::string, int, int>()
      .constructor<std::string, int, int, Value>()
      .constructor<std::string, std::string>()
      .constructor<std::string, std::string, int>()
      .constructor<std::string, std::string, int, Value>()
      .constant("ACTION_AUTO", WinParam::ACTION_AUTO)
      .constant("ACTION_OPEN", WinParam::ACTION_OPEN)
      .constant("ACTION_CLOSE", WinParam::ACTION_CLOSE)
      .field<&WinParam::type>("winName")
      .field<&WinParam::tabIdx>("tabIdx")
      .field<&WinParam::action>("action")
      .field<&WinParam::data>("data")
      .method<&WinParam::GetTable>("GetTable");
}

}  // namespace client
