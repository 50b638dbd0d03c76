#include <gtest/gtest.h>

#include "core/environment/inlay_files.h"
#include "engine/log.h"
#include "packing/package_store.h"
#include "resources/updates/version_manager.h"
#include "sample/servers/resource_server.h"
#include "temporary_folder.h"
#include "updating_client.h"

using namespace client;
using enum ServerFault;

namespace {

struct BackgroundUpdates : testing::Test {
  BackgroundUpdates() {
    for (const char* file : {"a", "b", "c", "d", "x"}) writeFile(folder / "server/vhResources/" + file, "content");
    the<VersionManager>().serverVersions = VersionInfo{7};
  }
  void begin() {
    std::vector<AutoUpdateVo> files;
    for (const char* line : {"a,1,7", "b,1,7", "c,1,7", "d,1,7"}) files.emplace_back(line);
    update.UpdateBgRes(std::move(files));
  }
  void want(const std::string& file) { update.AddPriorityUpdateRes(file, scene); }
  // What was fetched from the last call to the update's end.
  std::string fetched() {
    client.until([&] { return the<Log>().has("后台资源下载结束"); });
    the<Log>().clear();
    return requested();
  }
  std::string requested() {
    std::string files;
    for (auto requests = server.requests(); seen < requests.size(); ++seen) files += requests[seen].back();
    return files;
  }

  TemporaryFolder folder;
  ResourceServer server{folder / "server"};
  size_t seen = 0;
  UpdatingClient client{folder / "client", server.url()};
  UpdateResourceBackground& update = the<UpdateResourceBackground>();
  std::string came;
  UpdateResourceBackground::Arrival scene = [this](const std::string& arrived) { came += arrived; };
};

TEST_F(BackgroundUpdates, RestWhileASceneLoads) {
  begin();
  update.pauseToUpdate();
  client.until([&] { return update.currentProgress() == 25; });
  passFrames(10);
  EXPECT_EQ(requested(), "a");
  EXPECT_FALSE(update.IsUpdatingBg());
  update.continueToUpdate();
  EXPECT_EQ(client.told.back(), "RupdateState");
  update.pauseToUpdate();
  update.continueToUpdate();
  EXPECT_EQ(fetched(), "bcd");
  EXPECT_TRUE(update.IsUpdatingBgOver());
  EXPECT_EQ(readFile(the<ResourceCommon>().AB_PATH() + "/version.txt"), "7");
}

TEST_F(BackgroundUpdates, BringFirstWhatASceneNeeds) {
  begin();
  for (const char* file : {"c", "x", "c", "a", "../b", "y,99,1", "version.txt"}) want(file);
  EXPECT_EQ(fetched(), "acxbd");
  EXPECT_EQ(came, "acx");
}

TEST_F(BackgroundUpdates, FetchAgainWhatFailedButNotWhatCantBeOpened) {
  server.misbehave("/vhResources/x", {notFound, notFound, notFound});
  want("x");
  EXPECT_EQ(fetched(), "xxx");
  EXPECT_EQ(came, "");
  for (int scene = 0; scene < 2; ++scene) {
    want("x");
    EXPECT_EQ(fetched(), "x");
    want("x");
    passFrames(10);
    EXPECT_EQ(requested(), "");
    update.pauseToUpdate();
  }
  EXPECT_EQ(came, "xx");
  EXPECT_FALSE(std::filesystem::exists(the<ResourceCommon>().AB_PATH() + "/version.txt")) << "no update has ended";
}

TEST_F(BackgroundUpdates, DontFetchTwiceWhatCameMeanwhile) {
  begin();
  fetched();
  want("a");
  passFrames(2);
  EXPECT_EQ(came, "a");
  want("a");
  passFrames(2);
  EXPECT_EQ(came + requested(), "a");
  update.AddPriorityUpdateRes("a", [this](const std::string&) { came += " to another"; });
  passFrames(2);
  EXPECT_EQ(came + requested(), "a to another");
}

TEST_F(BackgroundUpdates, BringAPackageWithAllThatItNeeds) {
  PackageStore store(folder / "server/vhResources");
  store.add("scene", {{"scene.bytes", ""}}, {"tree"});
  store.add("tree", {{"tree.bytes", ""}}, {"bark"});
  store.add("bark", {{"bark.bytes", ""}});
  store.writeManifest();
  the<Application>().packageStore = folder / "server";
  the<InlayFiles>().known = true;
  std::vector<AutoUpdateVo> files;
  for (const char* file : {"scene.ab", "a", "tree.ab", "bark.ab"}) files.emplace_back(file);
  update.UpdateBgRes(std::move(files));
  update.AddPriorityUpdateRes("scene.ab", [this](const std::string&) { came = requested(); });
  EXPECT_EQ(fetched(), "a");
  EXPECT_EQ(came, "bbb");
}

}  // namespace
