#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <stop_token>
#include <string>
#include <vector>

#include "engine/device/client_files.h"
#include "engine/log.h"
#include "resources/downloads/download_kind.h"
#include "resources/downloads/speed_rule.h"

namespace engine {
class CurlConnections;
}

namespace client {

// Throws when a complete file is not what was wanted. For any thread.
using FileCheck = std::function<void(const ClientFiles& files, const std::string& file)>;

constexpr int64_t longestInstallation = int64_t(4) << 30;

// What is downloaded, and how far it has come. While an attempt runs it belongs to the worker thread, except for the
// atomic values.
struct Download {
  explicit Download(const DownloadKind& kind) : kind(kind), speed(kind.maxSpeed) {}

  DownloadKind kind;
  std::string url;
  std::string file;                       // what has arrived so far; each attempt appends to it
  std::string savePath;                   // the file's name once it is complete; empty: it keeps the name it has
  int64_t longest = longestInstallation;  // in bytes; of a longer file nothing is saved
  FileCheck check;
  ClientFiles files;

  std::atomic<bool> isDownloading = false;
  std::atomic<int64_t> curSize = 0;
  std::atomic<int64_t> totalSize = 0;

  SpeedRule speed;
  std::string modified;                          // "Last-Modified" of the server's copy, of which we have a part
  std::shared_ptr<CurlConnections> connections;  // from the first attempt on, also for later files
};

struct AttemptResult {
  bool success = false;
  std::vector<Log::Line> log;
};

// Fetches the rest of a file. Runs on a worker thread, and ends early when it is told to stop.
AttemptResult attemptDownload(Download& download, const std::stop_token& stop);

}  // namespace client
