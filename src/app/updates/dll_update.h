#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "app/updates/loading_window.h"
#include "engine/scenes/component.h"
#include "resources/downloads/http_downloader.h"
#include "resources/packages/resource_manager_ab.h"
#include "ui/tips_window.h"

namespace client {

// Keeps a package of code up to date, before anything else of the game has been loaded. Nothing in the client runs what
// it fetches.
class DLLUpdate : public Component {
 public:
  static constexpr const char* DllABName = "work.qorbin";

  // Called once, at the end: whether the package that was installed is the newest.
  Callback<void(bool loadInlay)> finishUpdateCallback;

  void onStart() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  Routine readInstalledVersion();
  Routine askServer();
  void CheckLocalVersion();
  void DownServerDLL();
  void OnLoadDLL(bool success);
  void CheckDLLUpdateDone(bool loadInlay);
  void ShowTips(const std::string& tipsContent, const std::string& btnText1, Callback<void()> onClickBtn1,
                const std::string& btnText2 = {}, Callback<void()> onClickBtn2 = {});

  ResourceManagerAB resManager_;
  std::unique_ptr<LoadingWindow> loadingWin_;
  std::unique_ptr<TipsWindow> tipsWin_;
  HttpDownloader httpDownloader_;
  std::string tempDllUrl_, localDllUrl_, versionFile_;
};

}  // namespace client
