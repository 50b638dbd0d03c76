#pragma once
#include <atomic>
#include <future>
#include <string>
#include <vector>

#include "engine/device/client_files.h"
#include "engine/packages/packed_file.h"

namespace engine {

// Reads a package once, on whichever thread comes first: the reader's, or the main thread when it can't wait any
// longer.
class PackageJob {
 public:
  explicit PackageJob(std::string path)
      : read_([files = ClientFiles(), path = std::move(path)] { return readPackage(files, path); }) {}

  void run() {
    if (!taken_.exchange(true)) read_();
  }
  void cancel() { taken_ = true; }
  bool done() const { return files_.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
  std::vector<PackedFile> files() { return files_.get(); }  // throws what is wrong with the package

 private:
  std::packaged_task<std::vector<PackedFile>()> read_;
  std::future<std::vector<PackedFile>> files_ = read_.get_future();
  std::atomic<bool> taken_ = false;
};

}  // namespace engine
