#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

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

double residentMegabytes() {
  size_t all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return double(resident * size_t(sysconf(_SC_PAGESIZE))) / 1e6;
}

const Bench start{"start", [] {
                    const std::string folder = "/dev/shm/client start";
                    writeScripts(folder + "/scripts");
                    std::filesystem::create_directories(folder + "/files");
                    double memory = 0;
                    double time = nanoseconds(1'000'000, [&] {
                      Services services;
                      auto& application = the<Application>();
                      application.packageStore = application.dataFolder = folder + "/installed";
                      application.writableFolder = folder + "/files";
                      packContent("sample/content", the<ResourceCommon>().INLAY_AB_PATH(), folder + "/scripts");
                      bool atLogin = false;
                      startClient();
                      the<VersionUtil>().LoadCommonRes = [&] { atLogin = true; };
                      while (!atLogin) the<MainLoop>().frame();
                      memory = residentMegabytes();
                    });
                    report("from the start to the login, with 2,000 scripts of 10 KB", time, "ms");
                    report("memory of the client then", memory, "MB");
                    std::filesystem::remove_all(folder);
                  }};

}  // namespace
