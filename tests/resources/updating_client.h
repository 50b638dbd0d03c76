#pragma once
#include <chrono>
#include <string>
#include <vector>

#include "core/application/game_manager.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "core/hub/app_facade.h"
#include "core/hub/mediator.h"
#include "core/hub/noti_const.h"
#include "core/scripts/win_param.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/values/function.h"
#include "resources/downloads/download_kind.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"
#include "resources/updates/version_util.h"
#include "tests/stepping.h"
#include "waiting.h"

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

    AppFacade::Instance().RegisterMediator(std::make_unique<Screen>(*this));
    the<VersionUtil>().LoadCommonRes = [this] { loggedIn = true; };
    ResourceManager::Instance();
  }

  void readVersions() {
    Ref<RunningRoutine> reading = GameManager::Instance().run(the<VersionUtil>().LoadVersion());
    until([&] { return !reading; });
  }
  void start() {
    readVersions();
    GameManager::Instance().Init();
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
  static void until(const std::function<bool()>& condition) { passUntil(condition); }

  // The player answers the last question.
  void press(const char* button = "callback") { std::exchange(question, {})[button].as<Callback<void()>>()(); }
  bool isAsked() const { return !question.isNone(); }

  // The windows, as the scripts would show them.
  struct Screen : Mediator {
    explicit Screen(UpdatingClient& client) : Mediator("Screen"), client(client) {}
    std::vector<std::string> ListNotificationInterests() const override {
      return {NotiConst::MENU_OPEN, NotiConst::GAME_UpdateProgress, NotiConst::GAME_UpdateProgressText,
              "GAME_DestroyAllWin", "RupdateState"};
    }
    void HandleNotification(const Notification& notification) override {
      auto* window = notification.body.get<WinParam>();
      if (notification.name == NotiConst::GAME_UpdateProgress) {
        client.progress.push_back(notification.body.as<int>());
      } else if (notification.name == NotiConst::GAME_UpdateProgressText) {
        client.text = notification.body.as<std::string>();
      } else if (!window) {
        client.told.push_back(notification.name);
      } else {
        client.told.push_back(window->type + (window->action == WinParam::ACTION_OPEN ? " opens" : " closes"));
        if (window->type.ends_with("TipsWindow")) client.question = window->data;
      }
    }
    UpdatingClient& client;
  };

  std::vector<std::string> told;  // besides the progress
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
