#include "resources/downloads/downloader.h"

#include "engine/device/application.h"
#include "resources/downloads/loom.h"

namespace client {

void Downloader::start(std::string url, std::string file, Completion callBack) {
  Unload();
  download_.url = std::move(url);
  download_.file = std::move(file);
  download_.files = ClientFiles();
  download_.modified.clear();
  download_.curSize = download_.totalSize = 0;
  download_.isDownloading = download_.kind.busyAtOnce;
  callBack_ = std::move(callBack);
  retryTime_ = 0;
  ContinueDownload();
}

void Downloader::ContinueDownload() {
  thread_ = {};  // normally it has ended
  if (download_.kind.reports) logInfo("开始下载{}", download_.url);
  attempt_ = std::make_shared<bool>();
  thread_ = std::jthread(
      [this, loom = the<Loom>().shared_from_this(), attempt = std::weak_ptr(attempt_)](const std::stop_token& stop) {
        loom->QueueOnMainThread([this, attempt, result = attemptDownload(download_, stop)] {
          if (!attempt.expired()) attemptEnded(result);
        });
      });
}

void Downloader::Unload() {
  thread_ = {};
  attempt_.reset();
  download_.isDownloading = false;
}

void Downloader::attemptEnded(const AttemptResult& result) {
  for (const Log::Line& line : result.log) the<Log>().write(line.level, line.text);
  if (!result.success && the<Application>().reachability != Reachability::none &&
      ++retryTime_ < download_.kind.attempts) {
    return ContinueDownload();
  }
  retryTime_ = 0;
  download_.isDownloading = false;
  Completion callBack = callBack_;
  callBack(result.success);  // may end this downloader
}

float Downloader::progress() const {
  int64_t total = totalSize();
  return total > 0 ? float(double(curSize()) / double(total)) : 0;
}

}  // namespace client
