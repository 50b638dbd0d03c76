#include "program/installation.h"

#include "core/environment/resource_common.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/objects/services.h"
#include "packing/content_packer.h"
#include "packing/release.h"

namespace sample {
using namespace engine;
namespace fs = std::filesystem;

void install(const fs::path& game, const fs::path& data) {
  auto folder = [](const fs::path& path) { return fs::absolute(path).lexically_normal().string(); };
  auto& application = the<Application>();
  application.dataFolder = folder(game);
  application.packageStore = folder(data / "installed");
  application.writableFolder = folder(data / "files");
  application.temporaryFolder = folder(data / "temporary");

  const fs::path store = application.packageStore, served = data / "server";
  const std::string& root = the<client::ResourceCommon>().RES_DIR_NAME;
  bool isNew = packContent(game / "content", store / root);
  isNew |= packContent(game / "content", served / root, game / "newer");
  if (isNew) fs::remove_all(application.writableFolder + "/" + root);
  fs::create_directories(application.writableFolder);
  fs::create_directories(application.temporaryFolder);

  Release first(store / root, 1);
  first.install();
  Release(served / root, 2, first).publish();
  writeFile(store / "sdkConfig.txt", readFile(game / "built-in/loading/sdkConfig.txt"));
  writeFile(served / root / "res_path.txt", "1,0\n");  // players of market 1 find their resources right here
}

}  // namespace sample
