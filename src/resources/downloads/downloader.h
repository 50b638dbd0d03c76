#pragma once
#include <memory>
#include <string>
#include <thread>

#include "engine/objects/callback.h"
#include "resources/downloads/download_attempt.h"

namespace client {

// Fetches one file at a time in the background. A failed attempt is followed by another one, which goes on where it
// stopped, as long as the device has a network and attempts are left.
class Downloader {
 public:
  using Completion = Callback<void(bool success)>;

  void ContinueDownload();  // another attempt of the present download
  void Unload();            // stops without a completion

  bool isDownloading() const { return download_.isDownloading; }
  int64_t curSize() const { return download_.curSize; }
  int64_t totalSize() const { return download_.totalSize; }  // 0 while it is not known
  float progress() const;

 protected:
  explicit Downloader(const DownloadKind& kind) : download_(kind) {}
  void start(std::string url, std::string file, Completion callBack);

  Download download_;

 private:
  void attemptEnded(const AttemptResult& result);

  Completion callBack_;
  int retryTime_ = 0;              // failed attempts of this download
  std::shared_ptr<void> attempt_;  // a result that comes after its attempt was ended is ignored
  std::jthread thread_;
};

}  // namespace client
