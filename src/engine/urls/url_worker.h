#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/device/client_files.h"
#include "engine/urls/url_request.h"

namespace engine {

// A request on its way through the worker thread.
struct UrlJob {
  std::string file;  // what to read, or else …
  std::string url;   // … where to ask
  std::vector<FormPart> form;
  size_t longestAnswer = 0;
  const ClientFiles files;

  std::atomic<bool> stopped = false;
  std::atomic<int64_t> received = 0;
  std::atomic<int64_t> length = 0;  // 0 while it is not known
  // Until this is set, only the worker uses `error` and `bytes`, from then on only the main thread.
  std::atomic<bool> done = false;
  std::string error;
  bool refused = false;  // the client may not read the file
  std::string bytes;

  void finish(std::string failure = {});
};

// One thread that reads files and talks to all web servers.
class UrlWorker {
 public:
  UrlWorker();
  ~UrlWorker();
  void start(std::shared_ptr<UrlJob> job);
  void stop(UrlJob& job);

 private:
  void run();
  std::vector<std::shared_ptr<UrlJob>> takeArrived();

  void* transfers_;  // of libcurl
  std::mutex mutex_;
  std::vector<std::shared_ptr<UrlJob>> arrived_;
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};

}  // namespace engine
