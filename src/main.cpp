#include <fmt/format.h>

#include <cstring>
#include <filesystem>
#include <map>
#include <optional>

#include "app/boot/start_client.h"
#include "app/phone/upload_form.h"
#include "program/settings.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/application.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/loop/main_loop.h"
#include "engine/scenes/component.h"
#include "engine/scenes/scenes.h"
#include "engine/texts/number_text.h"
#include "program/installation.h"
#include "program/stand_in_phone.h"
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
    const fs::path game = options["--game"], data = options["--data"];
    auto seconds = numberIn<double>(options["--seconds"]);
    if (!seconds) throw std::runtime_error(options["--seconds"] + " is no number");
    client::Settings::read(game / "settings.txt").apply();
    client::install(game, data);
    servers.emplace(data / "server", the<client::SigningSalt>().text);

    auto& settings = the<client::RuntimeEnvironment>();
    auto choose = [](std::string& server, const std::string& asked, const std::string& ours) {
      if (!asked.empty()) server = asked;
      if (server.empty()) server = ours;
    };
    choose(settings.centerServerUrl, options["--center"], servers->center());
    choose(settings.resServerUrl, options["--resources"], servers->resources());

    client::StandInPhone phone(*seconds > 0);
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
