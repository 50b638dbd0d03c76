#include "program/installation.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <stdexcept>

#include "core/environment/platform_utility.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "packing/content_packer.h"
#include "packing/release.h"

namespace client {
namespace fs = std::filesystem;
namespace {

constexpr const char* channelFile = "sdkConfig.txt";

bool runsOnComputer() { return PlatformUtility::IsWindows() || PlatformUtility::IsEditor(); }

// Each platform derives its other folders from the program's. These make all of them write into `data`/files.
void chooseFolders(const fs::path& data) {
  auto& application = the<Application>();
  auto place = [&](const char* program, const char* packages) {
    application.dataFolder = data / program;
    application.packageStore = data / program / packages;
  };
  switch (application.platform) {
    case Platform::android:
      place("android", "assets");
      break;
    case Platform::ios:
      place("ios", "Raw");
      break;
    case Platform::desktop:  // writes beside its program
      place("files/desktop", "PackageAssets");
      break;
    case Platform::editor:  // writes into its project
      place("files", "PackageAssets");
      break;
  }
  application.writableFolder = data / "files";
  application.temporaryFolder = data / "temporary";
  if (the<ResourceCommon>().persistentDataPath() != application.writableFolder) {
    throw std::runtime_error("The editor can't keep to a data folder with \"Assets\" in its path: " + data.string());
  }
  fs::create_directories(application.writableFolder);
  fs::create_directories(application.temporaryFolder);
}

// What lies at `to` is gone, also when there is nothing to take its place.
void replaceByCopy(const fs::path& from, const fs::path& to) {
  fs::remove_all(to);
  if (!fs::exists(from)) return;
  if (!fs::is_directory(from)) return writeFile(to, readFile(from));
  for (auto& entry : fs::recursive_directory_iterator(from)) {
    if (!entry.is_regular_file()) continue;
    const fs::path copy = to / entry.path().lexically_relative(from);
    fs::create_directories(copy.parent_path());  // our own to remove, even when the game's folders are read-only
    fs::copy_file(entry.path(), copy);
  }
}

void installPackages(const fs::path& content, const fs::path& data) {
  auto& stores = the<ResourceCommon>();
  const std::string installed = stores.INLAY_AB_PATH(), note = data / "installed.txt";
  const bool isNew = packContent(content, installed);
  if (!isNew && fs::exists(note) && readFile(note) == installed) return;
  fs::remove(note);
  Release(installed, 1).install();
  fs::remove_all(stores.AB_PATH());
  if (runsOnComputer()) replaceByCopy(installed, stores.AB_PATH());  // there the two stores are one
  writeFile(note, installed);
}

// A client that checks versions waits until it knows its market.
void supplyMarket(bool readsChannelFile) {
  auto& environment = the<RuntimeEnvironment>();
  if (readsChannelFile || !environment.checkVersion || environment.market >= 0) return;
  logWarning("Neither a channel file nor the settings name a market: it is 0");
  environment.market = 0;
}

}  // namespace

void install(const fs::path& game, const fs::path& data) {
  const fs::path folder = fs::weakly_canonical(fs::absolute(data));
  chooseFolders(folder);
  installPackages(game / "content", folder);

  auto& application = the<Application>();
  const fs::path channel = game / "built-in/loading" / channelFile;
  replaceByCopy(game / "built-in", fs::path(application.dataFolder) / "built-in");
  replaceByCopy(channel, fs::path(application.packageStore) / channelFile);
  supplyMarket(!runsOnComputer() && fs::exists(channel));
}

DataLock::DataLock(const fs::path& data) {
  std::error_code ignored;  // the file tells
  fs::create_directories(data, ignored);
  file_ = open((data / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (file_ < 0) throw std::runtime_error("The data folder " + data.string() + " can't be written");
  if (flock(file_, LOCK_EX | LOCK_NB) == 0) return;
  close(file_);
  throw std::runtime_error("Another client runs on the data folder " + data.string() +
                           "; give this one its own with --data");
}

DataLock::~DataLock() { close(file_); }

}  // namespace client
