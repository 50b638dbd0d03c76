#pragma once
#include "resources/downloads/downloader.h"

namespace client {

// For packages: downloads into a file, which gets its name when it is complete and on the disk. Until then ".tmp" is
// added to it.
class HTTPDownloader : public Downloader {
 public:
  HTTPDownloader();
  // `check` is asked on the worker thread before the file gets its name, and throws when it is not what was wanted:
  // that is a failed attempt.
  void Download(const std::string& url, const std::string& savePath, Completion callBack, FileCheck check = {},
                int64_t longest = longestInstallation);
};

// For the code package, and not to be confused with the HTTPDownloader: goes on with a partial copy, also one of an
// earlier run, and leaves it where it is.
class HttpDownloader : public Downloader {
 public:
  HttpDownloader();
  void DownLoad(const std::string& url, const std::string& partialCopy, Completion callBack);

  // How far a download has come, for the player: "0.50M/10.00M". Both in bytes.
  static std::string ConvertDownSize(double size, double totalSize);
};

}  // namespace client
