#include "program/run.h"

#include "app/boot/server_groups.h"
#include "app/boot/start_client.h"
#include "app/script_classes.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/application.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/loop/main_loop.h"
#include "engine/script/script_stop.h"
#include "program/class_list.h"
#include "program/ending.h"
#include "program/installation.h"
#include "program/options.h"
#include "program/settings.h"
#include "program/stand_in_phone.h"

namespace client {
namespace {

constexpr int failed = 1, cannotStart = 2;

void applyOptions(const Options& options) {
  auto& environment = the<RuntimeEnvironment>();
  if (!options.center.empty()) environment.centerServerUrl = options.center;
  if (!options.resources.empty()) environment.resServerUrl = options.resources;
  the<StandInPhone>().endsClient = options.seconds > 0;
}

// Without one the client would ask nobody for its versions, again and again.
void requireResourceServer() {
  const auto& environment = the<RuntimeEnvironment>();
  const auto& groups = the<ServerGroups>();
  if (!environment.checkVersion || !environment.resServerUrl.empty()) return;
  if (!groups.hosts[size_t(groups.resServerType)].resources.empty()) return;
  throw std::runtime_error(
      "\"check versions = yes\" needs a resource server: give --resources, or name one in the settings");
}

void runFrames(double seconds) {
  auto& application = the<Application>();
  logInfo("The client {} starts on a {}", application.version, application.deviceModel);
  ending::watch(seconds);
  the<MainLoop>().run([] { return ending::code() != 0; });
  ending::leaveFrames();
  if (ending::code() == ending::timeRanOut) logWarning("The time is over");
  logInfo("The client ends after {} frames", the<Time>().frame);
}

// Works out the exit code as the last service to end, because the scripts' last words can still change it.
struct Verdict {
  ~Verdict() {
    scriptStop::lift();
    *exitCode = application.exitCode != 0 ? application.exitCode : log.failures > 0 ? failed : ending::code();
  }
  const Log& log = the<Log>();
  const Application& application = the<Application>();
  int* exitCode = nullptr;
};

void runGame(const Options& options, const std::function<void(const Options&)>& beforeStart, int& exitCode) {
  std::optional<DataLock> lock;  // outlives the services, which write at their end
  Log::echo = true;
  Services services;
  the<Verdict>().exitCode = &exitCode;
  applySettings(options.game / "settings.txt");
  applyOptions(options);
  lock.emplace(options.data);
  install(options.game, options.data);
  if (beforeStart) beforeStart(options);
  requireResourceServer();
  StandInPhone::connect();
  startClient();
  runFrames(options.seconds);
}

void printClasses() {
  Services services;
  StandInPhone::connect();
  listScriptClasses();
  fmt::print("{}", classList());
}

}  // namespace

int runProgram(const std::vector<std::string>& arguments, const std::function<void(const Options&)>& beforeStart) {
  int exitCode = 0;
  try {
    switch (const Options options = Options::read(arguments); options.task) {
      case Options::Task::help:
        fmt::print("{}", Options::help);
        break;
      case Options::Task::classes:
        printClasses();
        break;
      case Options::Task::run:
        runGame(options, beforeStart, exitCode);
        break;
    }
  } catch (const std::exception& failure) {
    fmt::print(stderr, "{}\n", failure.what());
    return cannotStart;
  }
  return exitCode;
}

}  // namespace client
