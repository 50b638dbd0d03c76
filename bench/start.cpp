#include <fmt/format.h>
#include <malloc.h>

#include <filesystem>
#include <functional>
#include <lua.hpp>

#include "app/boot/start_client.h"
#include "bench/bench.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/loop/main_loop.h"
#include "engine/objects/services.h"
#include "packing/content_packer.h"
#include "resources/updates/version_util.h"

using namespace client;

namespace {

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
  writeFile(folder + "/Lua/Game/System/Main.lua", main);
}

double megabytesInUse() {
  const auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / 1e6;
}

struct Cost {
  double milliseconds = 0, megabytes = 0;
};

// `load` calls `reached` when its scripts stand. Their end doesn't count.
Cost costOf(const std::function<void(const std::function<void()>& reached)>& load) {
  Cost best{.milliseconds = 1e300};
  for (int round = 0; round < 3; ++round) {
    const double before = megabytesInUse();
    const auto begin = std::chrono::steady_clock::now();
    load([&] {
      const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
      best = {std::min(best.milliseconds, time.count()), megabytesInUse() - before};
    });
  }
  return best;
}

void useFolders(const std::string& folder) {
  auto& application = the<Application>();
  application.packageStore = application.dataFolder = folder + "/installed";
  application.writableFolder = folder + "/files";
}

void measureStart() {
  const std::string folder = "/dev/shm/client start";
  writeScripts(folder + "/scripts");
  std::filesystem::create_directories(folder + "/files");
  {
    Services services;
    useFolders(folder);
    packContent("sample/content", the<ResourceCommon>().INLAY_AB_PATH(), folder + "/scripts");
  }
  const Cost ours = costOf([&](auto& reached) {
    Services services;
    useFolders(folder);
    bool atLogin = false;
    startClient();
    the<VersionUtil>().LoadCommonRes = [&] { atLogin = true; };
    while (!atLogin) the<MainLoop>().frame();
    reached();
  });
  const Cost bare = costOf([&](auto& reached) {
    lua_State* state = luaL_newstate();
    luaL_openlibs(state);
    const auto script = fmt::format("package.path = '{}/scripts/Lua/Game/?.lua' require 'System.Main'", folder);
    if (luaL_dostring(state, script.c_str())) throw std::runtime_error(lua_tostring(state, -1));
    reached();
    lua_close(state);
  });
  compare("from the start to the login, with 2,000 scripts of 10 KB", ours.milliseconds, "bare Lua", bare.milliseconds,
          "ms");
  compare("memory in use then", ours.megabytes, "bare Lua", bare.megabytes, "MB");
  std::filesystem::remove_all(folder);
}

const Bench start{"start", measureStart};

}  // namespace
