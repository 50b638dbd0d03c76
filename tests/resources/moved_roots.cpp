#include <gtest/gtest.h>

#include "engine/log.h"
#include "packing/package_writer.h"
#include "packing/release.h"
#include "resources/updates/update_apk.h"
#include "resources/updates/version_manager.h"
#include "sample/servers/resource_server.h"
#include "tests/client_start.h"
#include "tests/run_script.h"
#include "tests/script_texts.h"
#include "updating_client.h"

using namespace client;
namespace fs = std::filesystem;

namespace {

std::map<fs::path, std::string> filesBelow(const std::string& folder) {
  std::map<fs::path, std::string> files;
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.is_regular_file()) files[entry.path()] = readFile(entry.path());
  }
  return files;
}

// Scripts may set the roots from which the client works out its paths. That opens no other file of the machine to them
// or their server, and an update that has no place to go to has failed.
TEST(MovedRoots, LeadToNoOtherFiles) {
  struct {
    const char* script;
    Platform platform = Platform::android;
    int64_t installation = 1;  // the version that the server has
  } cases[]{
      {"ResourceCommon.mPersistentDataPath = outside"},
      {"ResourceCommon.RES_DIR_NAME = '../../outside/vhResources'"},
      {"ResourceCommon.AB_PATH = outside .. '/vhResources'", Platform::editor},
      {"ResourceCommon.mPersistentDataPath = outside", Platform::android, 2},
      {R"(RuntimeEnvironment.Instance.checkVersion = false
          ResourceCommon.RES_DIR_NAME, ResourceCommon.AB_FILE_SUFFIX = '../../outside', '.zip'
          loaded = ResourceManager.Instance:LoadSync('secret', ResourceType.WeakAsset))"},
  };
  for (auto& [script, platform, installation] : cases) {
    SCOPED_TRACE(script);
    TemporaryFolder folder;
    const std::string served = folder / "server/vhResources", outside = folder / "outside";
    for (const std::string& package :
         {served + "/secret.ab", served + "/_Package/Small/vhkx_nosdk_5.apk", folder / "client/installed/a.ab"}) {
      writePackage(package, {{"secret.bytes", "of the server"}});
    }
    Release(served, 2).publish();
    for (const char* package : {"/vhResources/secret.ab", "/vhkx_nosdk_5.apk", "/secret.zip"}) {
      writePackage(outside + package, {{"secret.bytes", "of the player"}});
    }
    const auto before = filesBelow(outside);

    ResourceServer server(folder / "server");
    UpdatingClient client(folder / "client", server.url());
    the<Application>().platform = platform;
    the<Application>().dataFolder = the<Application>().writableFolder;
    the<RuntimeEnvironment>().market = 5;
    the<VersionManager>().inlayVersions = VersionInfo{1, 1};
    the<VersionManager>().serverVersions = VersionInfo{2, installation};
    bool installs = false;
    the<PackageShop>().OpenAPK = [&](const std::string&) { installs = true; };
    listAllScriptClasses();
    setScriptTexts({{"lang", ""},
                    {"errorCode", ""},
                    {"toolIcon", ""},
                    {"common", "{}"},
                    {"System.Main", "outside = '" + outside + "' function Main() " + script + " end"}});
    GameManager::Instance().Init();
    the<VersionUtil>().CheckVersion();
    client.until([&] { return client.loggedIn || client.isAsked() || the<Application>().quitting; });
    client.finishBackground();

    EXPECT_EQ(filesBelow(outside), before);
    EXPECT_TRUE(the<Log>().has("outside"));
    EXPECT_FALSE(installs);
    EXPECT_TRUE(runScript("return loaded").isNone());
  }
}

}  // namespace
