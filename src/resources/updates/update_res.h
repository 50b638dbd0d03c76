#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scenes/component.h"
#include "resources/downloads/http_downloader.h"
#include "resources/updates/update_list.h"

namespace client {

// Fetches what is newer on the server and needed before the login, while the loading screen shows how far it is. The
// rest comes in the background.
class UpdateRes : public Component {
 public:
  void onStart() override;
  void onQuit() override;

 private:
  void fetchList();
  void OnDownResVerInfo(bool success);
  void sortOut(std::vector<AutoUpdateVo> newer);
  void BeginUpdate();
  void OnUpdateRes(const AutoUpdateVo& file, bool success);
  bool tryAgain();
  void showProgress();
  void FinishUpdate(bool haveUpdate);

  HTTPDownloader& GetDownloader();
  bool IsNeedAddTicks(const std::string& file) const;

  std::vector<std::string> needAddTimeFiles_;  // files whose paths begin like this are fetched past all caches
  int maxDownloadCount_ = 1;
  std::vector<std::unique_ptr<HTTPDownloader>> downloaders_;
  int curDownloadCount_ = 0;

  std::vector<AutoUpdateVo> updateFiles_, bgUpdateFiles_;
  std::vector<AutoUpdateVo> failedFiles_;  // since `updateFiles_` were begun
  bool anyArrived_ = false;                // of them
  size_t downloadIndex_ = 0;               // of the next file in `updateFiles_`; so many have been started
  int64_t totalDownloadSize_ = 0;          // in bytes
  int64_t currentDownloadSize_ = 0;        // of the files that have arrived
};

}  // namespace client
