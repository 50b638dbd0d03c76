#include <fmt/format.h>

#include <cstring>
#include <filesystem>
#include <map>
#include <optional>

#include "app/boot/start_client.h"
#include "app/phone/upload_form.h"
#include "app/settings.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/application.h"
#include "engine/component.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/main_loop.h"
#include "engine/number_text.h"
#include "engine/scenes.h"
#include "engine/time.h"
#include "sample/packages/content_packer.h"
#include "sample/packages/release.h"
#include "sample/phone/sample_phone.h"
#include "sample/servers/sample_servers.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr const char* help = R"(client [option…]     runs the client without a screen and shows its log

  --game FOLDER        the game: settings.txt, its content and what is built in  (sample)
  --data FOLDER        where the client keeps what it downloads                  (.run)
  --center ADDRESS     the center server, which lists the game servers           (the sample's own)
  --resources ADDRESS  the server with the game's newest resources               (the sample's own)
  --seconds NUMBER     how long it runs at most; 0: until it is interrupted      (60)
)";

using Options = std::map<std::string, std::string, std::less<>>;

Options read(int count, char** arguments) {
  Options options{{"--game", "sample"}, {"--data", ".run"}, {"--center", ""}, {"--resources", ""}, {"--seconds", "60"}};
  for (int i = 1; i < count; i += 2) {
    auto option = options.find(arguments[i]);
    if (option == options.end()) {
      throw std::runtime_error(fmt::format("There is no option {}; --help lists them", arguments[i]));
    }
    if (i + 1 == count) throw std::runtime_error(fmt::format("{} needs a value", arguments[i]));
    option->second = arguments[i + 1];
  }
  return options;
}

void prepareFolders(const fs::path& game, const fs::path& data) {
  auto& application = the<Application>();
  application.packageStore = fs::absolute(data / "installed").lexically_normal();
  application.dataFolder = fs::absolute(game).lexically_normal();
  application.writableFolder = fs::absolute(data / "files").lexically_normal();
  application.temporaryFolder = fs::absolute(data / "temporary").lexically_normal();
  fs::create_directories(application.writableFolder);
  fs::create_directories(application.temporaryFolder);
}

// The client comes with the game's content. Its server has what is newer.
void packReleases(const fs::path& game, const fs::path& served) {
  const std::string& root = the<client::ResourceCommon>().RES_DIR_NAME;
  const fs::path store = the<Application>().packageStore;
  sample::packContent(game / "content", store / root);
  sample::packContent(game / "content", served / root, game / "newer");
  sample::Release first(store / root, 1);
  first.install();
  sample::Release(served / root, 2, first).publish();
  writeFile(store / "sdkConfig.txt", readFile(game / "built-in/loading/sdkConfig.txt"));
  writeFile(served / root / "res_path.txt", "1,0\n");  // players of market 1 find their resources right here
}

void endAfter(double seconds) {
  struct End : Component {};
  auto end = [] {
    logWarning("The time is over");
    the<Application>().quit();
  };
  the<Scenes>().make("end").add<End>().callLater(Callback<void()>(end), seconds);
}

}  // namespace

int main(int count, char** arguments) {
  if (count > 1 && std::strcmp(arguments[1], "--help") == 0) {
    fmt::print(help);
    return 0;
  }
  Log::echo = true;
  Services services;
  std::optional<client::SampleServers> servers;
  try {
    Options options = read(count, arguments);
    const fs::path game = options["--game"], data = options["--data"], served = data / "server";
    auto seconds = numberIn<double>(options["--seconds"]);
    if (!seconds) throw std::runtime_error(options["--seconds"] + " is no number");
    client::Settings::read(game / "settings.txt").apply();
    prepareFolders(game, data);
    packReleases(game, served);
    servers.emplace(served, the<client::SigningSalt>().text);

    auto& settings = the<client::RuntimeEnvironment>();
    auto choose = [](std::string& server, const std::string& asked, const std::string& ours) {
      if (!asked.empty()) server = asked;
      if (server.empty()) server = ours;
    };
    choose(settings.centerServerUrl, options["--center"], servers->center());
    choose(settings.resServerUrl, options["--resources"], servers->resources());

    sample::SamplePhone phone(*seconds > 0);
    the<PhoneHost>().answer = [phone](auto&... call) { return phone.answer(call...); };
    if (*seconds > 0) endAfter(*seconds);
    client::startClient();
  } catch (const std::exception& failure) {
    fmt::print(stderr, "{}\n", failure.what());
    return 1;
  }
  auto& application = the<Application>();
  logInfo("The client {} starts on a {}", application.version, application.deviceModel);
  the<MainLoop>().run();
  logInfo("The client ends after {} frames", the<Time>().frame);
}
