#pragma once
#include <map>
#include <string>

#include "core/scripts/lua_loader.h"
#include "engine/objects/services.h"

inline client::LuaLoader::Package packageOf(const std::map<std::string, std::string>& texts) {
  return [texts](const std::string& asset) -> std::optional<std::string> {
    auto found = texts.find(asset.substr(0, asset.rfind(".bytes")));
    if (found == texts.end()) return {};
    return found->second;
  };
}

// Scripts and tables that a test writes itself:
//
//   setScriptTexts({{"common", R"({"price": 5})"}, {"lang", "1 = Hello"}});
inline void setScriptTexts(const std::map<std::string, std::string>& texts) {
  auto& loader = engine::the<client::LuaLoader>();
  loader.Dispose();
  loader.AddLuaPath("Lua/Config");
  loader.hasPackage = [](const std::string&) { return true; };
  loader.openPackage = [texts](const std::string&) { return packageOf(texts); };
}
