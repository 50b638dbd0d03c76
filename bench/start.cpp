/*
 * Compares the client's whole boot up to the login with a bare Lua state that loads the same
 * scripts, in time and in memory. The scripts are written once as plain files and packed once
 * together with the sample content; after that the client reads the package and bare Lua the
 * files. Each round builds its side from nothing, measures while everything is still loaded, and
 * then tears it down. The fastest of five rounds is reported for each side.
 */
#include <fmt/format.h>
#include <malloc.h>

#include <filesystem>
#include <functional>
#include <lua.hpp>

#include "app/boot/start_client.h"
#include "bench/bench.h"
#include "core/environment/resource_common.h"
#include "core/scripts/scripts.h"
#include "engine/device/application.h"
#include "engine/device/phone_host.h"
#include "engine/files/files.h"
#include "engine/loop/main_loop.h"
#include "engine/objects/services.h"
#include "packing/content_packer.h"
#include "resources/updates/version_util.h"
#include "tests/temporary_folder.h"

using namespace client;

namespace {

// The label in measureStart repeats both numbers in words. A script is filled up line by line
// until it has at least scriptSize bytes, so it ends slightly above.
constexpr int scripts = 2000, scriptSize = 10'000;

// Beside the sample's content: as many scripts as a large game has.
void writeScripts(const std::string& folder) {
  std::string main = "Game = {}\nfunction Main() end\nfunction Game.ToLogin() end\n";
  for (int i = 0; i < scripts; ++i) {
    std::string script = "local window = {}\n";
    for (int line = 0; script.size() < scriptSize; ++line) {
      script += fmt::format("function window.on{0}(self, event) self.last, self.count = event, {0} end\n", line);
    }
    writeFile(fmt::format("{}/Lua/Game/Window{}.lua", folder, i), script + "return window\n");
    main += fmt::format("require \"Window{}\"\n", i);
  }
  // HasAllWindows comes after all the require lines. If one of them fails, Main.lua stops there
  // and the function is never defined, which is how costOfClient notices it.
  writeFile(folder + "/Lua/Game/System/Main.lua", main + "function HasAllWindows() return true end\n");
}

double megabytesInUse() {
  const auto heap = mallinfo2();
  // Large blocks that malloc maps on their own are counted in hblkhd and not in uordblks, so the
  // sum needs both. Megabytes are decimal here: 5,000,000 bytes give 5.
  return double(heap.uordblks + heap.hblkhd) / 1e6;
}

// Both sides are asked when their scripts stand: their end doesn't count.
struct Cost {
  double milliseconds, megabytes;
};
// What the load builds has to outlive the call, or its memory would be gone before the second
// reading. The callers therefore keep it outside of the function they pass.
Cost costOf(const std::function<void()>& load) {
  const double before = megabytesInUse();
  const double milliseconds = millisecondsOf(load);
  return {milliseconds, megabytesInUse() - before};
}

void useFolders(const std::string& folder) {
  auto& application = the<Application>();
  application.packageStore = application.dataFolder = folder + "/installed";
  application.writableFolder = folder + "/files";
}

// The whole boot, with the scripts out of their package.
Cost costOfClient(const std::string& folder) {
  Services services;
  useFolders(folder);
  the<PhoneHost>().answer = [](auto&...) { return true; };
  bool atLogin = false;
  const Cost cost = costOf([&] {
    startClient();
    // Takes the place of the step that follows the update, and so marks the login. It is set
    // before the first frame runs, and it alone ends the loop below.
    the<VersionUtil>().LoadCommonRes = [&] { atLogin = true; };
    while (!atLogin) the<MainLoop>().frame();
  });
  // Scripts that fail reach the login too, and sooner.
  if (!Scripts::ask<bool>("HasAllWindows")) throw std::runtime_error("the client has not loaded all scripts");
  return cost;
}

// The same scripts out of plain files.
Cost costOfBareLua(const std::string& folder) {
  // The question mark stands for the module's name, with its dots turned into folders: System.Main
  // is found as System/Main.lua, and Window5 right under Lua/Game.
  const auto script = fmt::format("package.path = '{}/scripts/Lua/Game/?.lua' require 'System.Main'", folder);
  lua_State* state = nullptr;
  const Cost cost = costOf([&] {
    state = luaL_newstate();
    luaL_openlibs(state);
    // luaL_dostring gives true on failure and leaves the message on top of the stack.
    if (luaL_dostring(state, script.c_str())) throw std::runtime_error(lua_tostring(state, -1));
  });
  // Closed only after costOf has read the memory, so the figure includes the loaded scripts.
  lua_close(state);
  return cost;
}

void measureStart() {
  const TemporaryFolder folder;
  writeScripts(folder / "scripts");
  std::filesystem::create_directories(folder / "files");
  {
    // These services serve the packing alone. The block ends them before the first round makes its
    // own.
    Services services;
    useFolders(folder.path());
    packContent("sample/content", the<ResourceCommon>().INLAY_AB_PATH(), folder / "scripts");
  }
  std::vector<Cost> ofClient, ofBareLua;
  for (int round = 0; round < 5; ++round) {  // in turns, so that both meet the same heap and the same load
    ofClient.push_back(costOfClient(folder.path()));
    ofBareLua.push_back(costOfBareLua(folder.path()));
  }
  // The round is chosen by time only. The memory printed below is that of the fastest round, not
  // the smallest of the five.
  const Cost ours = std::ranges::min(ofClient, {}, &Cost::milliseconds);
  const Cost bare = std::ranges::min(ofBareLua, {}, &Cost::milliseconds);
  compare("from the start to the login, with 2,000 scripts of 10 KB", ours.milliseconds, "bare Lua", bare.milliseconds,
          "ms");
  compare("memory in use then", ours.megabytes, "bare Lua", bare.megabytes, "MB");
}

const Bench start{"start", measureStart};

}  // namespace
