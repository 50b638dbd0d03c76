#include <fmt/format.h>

#include <cstring>
#include <filesystem>
#include <optional>

#include "app/script_classes.h"
#include "app/settings.h"
#include "core/application/game_manager.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/application.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/main_loop.h"
#include "engine/number_text.h"
#include "engine/phone_host.h"
#include "engine/scenes.h"
#include "engine/time.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"
#include "resources/updates/version_util.h"
#include "sample/packages/content_packer.h"
#include "sample/packages/release.h"
#include "sample/servers/resource_server.h"

using namespace engine;

namespace {

constexpr const char* help = R"(client [option…]     runs the client without a screen and shows its log

  --game FOLDER      the game: settings.txt and its content       (sample)
  --data FOLDER      where the client keeps what it downloads      (.run)
  --seconds NUMBER   how long it runs; 0: until it is interrupted  (2)
)";

struct Options {
  std::filesystem::path game = "sample";
  std::filesystem::path data = ".run";
  double seconds = 2;
};

Options read(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; i += 2) {
    std::string_view name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    if (value.empty()) throw std::runtime_error(fmt::format("{} needs a value", name));
    if (name == "--game") {
      options.game = value;
    } else if (name == "--data") {
      options.data = value;
    } else if (name == "--seconds") {
      auto seconds = numberIn<double>(value);
      if (!seconds) throw std::runtime_error(fmt::format("{} is no number", value));
      options.seconds = *seconds;
    } else {
      throw std::runtime_error(fmt::format("There is no option {}; --help lists them", name));
    }
  }
  return options;
}

void prepareFolders(const Options& options) {
  auto& application = the<Application>();
  application.packageStore = std::filesystem::absolute(options.data / "installed").lexically_normal();
  application.dataFolder = std::filesystem::absolute(options.game).lexically_normal();
  application.writableFolder = std::filesystem::absolute(options.data / "files").lexically_normal();
  application.temporaryFolder = std::filesystem::absolute(options.data / "temporary").lexically_normal();
  std::filesystem::create_directories(application.writableFolder);
  std::filesystem::create_directories(application.temporaryFolder);
}

// The client comes with the game's content. Its server has what is newer.
void packReleases(const Options& options) {
  const std::string& root = the<client::ResourceCommon>().RES_DIR_NAME;
  const std::string installed = the<Application>().packageStore + "/" + root, served = options.data / "server" / root;
  sample::packContent(options.game / "content", installed);
  sample::packContent(options.game / "content", served, options.game / "newer");
  sample::Release first(installed, 1);
  first.install();
  sample::Release(served, 2, first).publish();
}

// Says what the client asks of the phone.
bool printCall(const std::string& method, const PhoneHost::Argument&) {
  logInfo("The phone is asked for \"{}\"", method);
  return true;
}

// The way to the login, and the end.
class Run : public Component {
 public:
  double seconds = 0;

  void onStart() override {
    run(logIn());
    if (seconds > 0) run(quit());
  }

 private:
  static Routine logIn() {
    client::listScriptClasses();
    client::ResourceManager::Instance();
    co_await the<client::VersionUtil>().LoadVersion();
    client::GameManager::Instance().Init();
    the<client::VersionUtil>().CheckVersion();
  }
  Routine quit() {
    co_await engine::seconds(seconds);
    co_await until([] { return the<client::UpdateResourceBackground>().IsUpdatingBgOver(); });
    the<Application>().quit();
  }
};

}  // namespace

int main(int count, char** arguments) {
  if (count > 1 && std::strcmp(arguments[1], "--help") == 0) {
    fmt::print(help);
    return 0;
  }
  Log::echo = true;
  Services services;
  std::optional<client::ResourceServer> resources;
  try {
    Options options = read(count, arguments);
    client::Settings::read(options.game / "settings.txt").apply();
    prepareFolders(options);
    packReleases(options);
    the<PhoneHost>().answer = printCall;
    resources.emplace(options.data / "server");
    resources->bytesPerSecond = 2000;  // so that one sees it come
    auto& settings = the<client::RuntimeEnvironment>();
    settings.checkVersion = true;
    settings.resServerUrl = resources->url() + "/" + the<client::ResourceCommon>().RES_DIR_NAME;
    the<Scenes>().make("sample").add<Run>().seconds = options.seconds;
  } catch (const std::exception& failure) {
    fmt::print(stderr, "{}\n", failure.what());
    return 1;
  }
  auto& application = the<Application>();
  logInfo("The client {} starts on a {}", application.version, application.deviceModel);
  the<MainLoop>().run();
  logInfo("The client ends after {} frames", the<Time>().frame);
}
