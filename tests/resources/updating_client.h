#pragma once
#include <chrono>
#include <string>
#include <thread>
#include <vector>

#include "core/application/game_manager.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/hub/win_param.h"
#include "engine/application.h"
#include "engine/files.h"
#include "engine/function.h"
#include "resources/downloads/download_kind.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"
#include "resources/updates/version_util.h"
#include "tests/stepping.h"

namespace client {

// One run of a client that updates itself, with the windows that its scripts would show.
struct UpdatingClient {
  UpdatingClient(const std::string& folder, const std::string& server) {
    auto& application = the<Application>();
    application.packageStore = folder + "/installed";
    application.writableFolder = folder + "/downloaded";
    application.temporaryFolder = folder + "/temporary";
    for (auto& made : {application.writableFolder, application.temporaryFolder}) {
      std::filesystem::create_directories(made);
    }
    the<RuntimeEnvironment>().checkVersion = true;
    the<RuntimeEnvironment>().resServerUrl = server + "/vhResources";
    the<DownloadKinds>().files.waitAfterFailure = std::chrono::milliseconds(0);
    the<DownloadKinds>().partialCopies.waitAfterFailure = std::chrono::milliseconds(0);

    AppFacade::Instance().tellScripts = [this](std::string_view name, const Value& body, const Value&, const Value&) {
      auto* window = body.get<WinParam>();
      if (name == NotiConst::GAME_UpdateProgress) {
        progress.push_back(body.as<int>());
      } else if (name == NotiConst::GAME_UpdateProgressText) {
        text = body.as<std::string>();
      } else if (window) {
        told.push_back(window->type + (window->action == WinParam::ACTION_OPEN ? " opens" : " closes"));
      } else {
        told.push_back(std::string(name) + (body.isNone() ? "" : " " + body.as<std::string>()));
      }
      if (window && window->data.get<Table>()) question = window->data;
    };
    auto& manager = GameManager::Instance();
    manager.CallFunction = [this](const std::string& function, const Value::List&) {
      told.push_back(function);
      loggedIn |= function == "Game.ToLogin";
      return Value::List();
    };
    manager.Reload = [this] { told.push_back("Reload"); };
    ResourceManager::Instance();
  }

  void readVersions() {
    Ref<RunningRoutine> reading = GameManager::Instance().run(the<VersionUtil>().LoadVersion());
    until([&] { return !reading; });
  }
  void start() {
    readVersions();
    the<VersionUtil>().CheckVersion();
  }
  void logIn() {
    start();
    until([&] { return loggedIn; });
  }
  void finishBackground() {
    until([] { return the<UpdateResourceBackground>().IsUpdatingBgOver(); });
  }

  // Lets frames pass while others work in real time.
  template <class Condition>
  void until(Condition&& condition) {
    for (; !condition(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) passFrames();
  }

  // The player answers the last question.
  void press(const char* button = "callback") {
    std::exchange(question, {})[button].as<Callback<void()>>()();
  }
  bool isAsked() const { return !question.isNone(); }

  std::vector<std::string> told;  // to the scripts
  std::vector<int> progress;      // in percent
  std::string text;               // of the loading screen
  Value question;
  bool loggedIn = false;
  Stepped stepped;
};

// A package as the client reads it.
inline std::string readPackageFile(const std::string& package) {
  return readFile(the<ResourceCommon>().GetAssetBundlePath(package));
}

}  // namespace client
