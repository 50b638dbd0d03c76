/*
 * Checks where LuaLoader finds scripts: on the desktop in loose files below the resource folder,
 * otherwise in packages opened through a hook. The search paths have to be added before the first
 * read. The second test replaces the hooks to follow how damaged packages are swapped for the
 * installed ones.
 */
#include "core/scripts/lua_loader.h"

#include <gtest/gtest.h>

#include "core/environment/resource_common.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "tests/temporary_folder.h"

using namespace client;

namespace {

TEST(LuaLoader, OfTheDesktopTakesLooseFilesFirst) {
  Services services;
  TemporaryFolder folder;
  the<Application>().platform = Platform::desktop;
  the<Application>().dataFolder = folder / "client/data";
  the<Application>().writableFolder = folder / "client";
  std::string root = folder / "client/" + the<ResourceCommon>().RES_DIR_NAME + "/";
  writeFile(root + "Lua/Game/System/main.meta", "");
  // Neighbours with the same stem but other endings must not be taken for the script.
  writeFile(root + "Lua/Game/System/main.old", "old");
  writeFile(root + "Lua/Game/System/main.lua", "main");
  writeFile(root + "Lua/Config/item.json", R"({"url": "http://a//b", /* one *//* two */"c\"//": 1} // end
/* over
two lines */ "open" // 2)");
  writeFile(root + "secret.txt", "");
  the<LuaLoader>().AddLuaPath("Lua/Game");
  the<LuaLoader>().AddLuaPath("Lua/Config/");

  EXPECT_EQ(the<LuaLoader>().ReadFile("System.Main"), "main");
  EXPECT_EQ(the<LuaLoader>().ReadFile("System/Main"), "main");
  // Comments within one line are cut, but not the slashes inside strings, even after an escaped
  // quote; a block over several lines stays.
  EXPECT_EQ(the<LuaLoader>().ReadConfig("Item"), R"({"url": "http://a//b", "c\"//": 1} 
/* over
two lines */ "open" )");
  EXPECT_THROW(the<LuaLoader>().ReadFile("../../secret"), std::runtime_error);
}

TEST(LuaLoader, GoesBackToTheInstalledPackagesOnce) {
  Services services;
  auto& loader = the<LuaLoader>();
  loader.AddLuaPath("Lua/Game");
  loader.AddLuaPath("Lua/Lost");
  loader.AddLuaPath("Lua/Config");
  std::string switched;
  auto opened = std::make_shared<int>();
  loader.openPackage = [&, opened](const std::string& name) -> LuaLoader::Package {
    // "game" opens only after a switch, while "lost" never opens.
    if (name == "lua/lost.ab" || (name == "lua/game.ab" && switched.empty())) return {};
    return [name, opened](const std::string& asset) { return std::optional(name + ": " + asset); };
  };
  loader.useInstalledCopy = [&](const std::string& name, bool damaged) { switched += name + (damaged ? "! " : " "); };

  EXPECT_EQ(loader.ReadFile("System/Main"), "lua/game.ab: System.Main.bytes");
  // One damaged package switches all three, also the intact "config", which goes without the mark
  // for damage.
  EXPECT_EQ(switched, "lua/game.ab! lua/lost.ab! lua/config.ab ");
  // Once before and once after the switch; there is no third try.
  EXPECT_EQ(the<Log>().count("lua文件损坏，需要重新下载:lua/lost.ab"), 2u);
  EXPECT_EQ(opened.use_count(), 1 + 1 + 2);  // here, in the function that opens, and in each open package
  loader.Dispose();
  EXPECT_EQ(opened.use_count(), 1 + 1);
}

}  // namespace
