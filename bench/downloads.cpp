/*
 * Measures how long the client's downloader takes for a 100 MB file from a server on the same
 * machine, beside curl doing the same. Both sides write to the same numbered files in one folder,
 * first with one download and then with eight at once.
 */
#include <fmt/format.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <thread>
#include <vector>

#include "bench/bench.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/objects/services.h"
#include "resources/downloads/http_downloader.h"
#include "resources/downloads/loom.h"
#include "sample/servers/resource_server.h"

using namespace client;

namespace {

void download(const std::string& url, const std::string& folder, int count) {
  std::vector<HTTPDownloader> downloaders(count);
  int running = count, failed = 0;
  // The callbacks change running and failed by reference, so the loop below must wait for each of
  // them before these go out of scope, even when one has failed.
  for (int i = 0; i < count; ++i) {
    downloaders[i].Download(url, fmt::format("{}/{}", folder, i), [&](bool success) {
      --running;
      failed += !success;
    });
  }
  while (running > 0) {
    the<Loom>().update();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  if (failed > 0) throw std::runtime_error("a download has failed");
}

void downloadWithCurl(const std::string& url, const std::string& folder, int count) {
  std::string command = "curl --silent";
  if (count > 1) command += fmt::format(" --parallel --parallel-immediate --parallel-max {} 2>/dev/null", count);
  for (int i = 0; i < count; ++i) command += fmt::format(" -o {}/{} {}", folder, i, url);
  if (std::system(command.c_str()) != 0) throw std::runtime_error("curl failed");
}

const Bench downloads{
    "downloads", [] {
      Services services;
      std::string folder = "/dev/shm/client bench";  // in memory: we wait for the disk and curl does not
      the<Application>().writableFolder = folder;
      writeFile(folder + "/served", std::string(100'000'000, 'x'));
      ResourceServer server(folder);
      for (int count : {1, 8}) {
        // nanoseconds divides by this, so 250'000'000 ns come out as 250 ms.
        constexpr size_t millisecond = 1'000'000;
        double ours = nanoseconds(millisecond, [&] { download(server.url() + "/served", folder, count); });
        // The folder's name has a space and passes through a shell here, hence the quotes.
        double peer =
            nanoseconds(millisecond, [&] { downloadWithCurl(server.url() + "/served", "'" + folder + "'", count); });
        compare(fmt::format("100 MB from loopback, {} at a time", count), ours, "curl", peer, "ms");
      }
      std::filesystem::remove_all(folder);
    }};

}  // namespace
