#include <fmt/format.h>

#include <cstring>
#include <filesystem>

#include "app/commands.h"
#include "app/script_classes.h"
#include "app/settings.h"
#include "core/application/game_manager.h"
#include "core/environment/resource_common.h"
#include "engine/application.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/main_loop.h"
#include "engine/number_text.h"
#include "engine/phone_host.h"
#include "engine/scenes.h"
#include "engine/time.h"
#include "resources/resource_manager.h"
#include "sample/packages/content_packer.h"
#include "ui/skin/my_ui_settings.h"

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
  sample::packContent(options.game / "content",
                      application.packageStore + "/" + the<client::ResourceCommon>().RES_DIR_NAME);
}

// Says what the client asks of the phone.
bool printCall(const std::string& method, const PhoneHost::Argument&) {
  logInfo("The phone is asked for \"{}\"", method);
  return true;
}

class QuitLater : public Component {
 public:
  double after = 0;
  void onStart() override {
    if (after > 0) callLater(Callback<void()>([] { the<Application>().quit(); }), after);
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
  try {
    Options options = read(count, arguments);
    client::Settings::read(options.game / "settings.txt").apply();
    prepareFolders(options);
    the<PhoneHost>().answer = printCall;
    the<Scenes>().make("sample").add<QuitLater>().after = options.seconds;
  } catch (const std::exception& failure) {
    fmt::print(stderr, "{}\n", failure.what());
    return 1;
  }
  auto& application = the<Application>();
  logInfo("The client {} starts on a {}", application.version, application.deviceModel);
  guarded("The scripts", [] {
    client::listScriptClasses();
    client::listCommands();
    client::ResourceManager::Instance();
    the<client::MyUISettings>().LoadCommonRes();
    client::GameManager::Instance().Init();
    client::GameManager::Instance().CallFunction("Tour", {});
  });
  the<MainLoop>().run();
  logInfo("The client ends after {} frames", the<Time>().frame);
}
