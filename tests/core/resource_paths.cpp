/*
 * Checks the rules for paths and addresses: joining, the folders of each platform, server
 * addresses, resource types and which names may come from outside. The fixture gives the
 * application fixed folders, so each expected path can be written out in full.
 */
#include <gtest/gtest.h>

#include "core/environment/platform_utility.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/clock.h"
#include "engine/files/inner_path.h"

using namespace client;

namespace {

struct ResourcePaths : testing::Test {
  void runAs(Platform platform) {
    auto& application = the<Application>();
    application.platform = platform;
    application.packageStore = "/installed/store";
    application.dataFolder = "/installed/Assets/data";
    application.writableFolder = "/writable";
  }
  Services services;
};

TEST_F(ResourcePaths, JoinWithOneSlash) {
  struct Case {
    std::vector<std::string> parts;
    std::string joined;
  } cases[] = {
      {{"a/", "/b"}, "a/b"},
      {{"/data/files/", "b"}, "/data/files/b"},
      {{"a", "/b/", "c"}, "a/b//c"},
      {{"C:\\game\\", "b"}, "C:/game/b"},
      {{"http://host/root", "/list.txt"}, "http://host/root/list.txt"},
  };
  for (auto& each : cases) EXPECT_EQ(ResourceCommon::Join(each.parts), each.joined);
}

TEST_F(ResourcePaths, LeadIntoTheStoresOfEachPlatform) {
  struct Case {
    Platform platform;
    std::string suffix, local, packages, inlay;
  } cases[] = {
      {Platform::android, ".ab", "/writable", "/installed/store/vhResources", "/installed/store/version"},
      {Platform::ios, ".os", "/writable", "/installed/store/vhResources", "file:///installed/Assets/data/Raw/version"},
      {Platform::desktop, ".web", "/installed/Assets", "/installed/Assets/vhResources",
       "file:///installed/store/version"},
      {Platform::editor, ".web", "/installed/Package/data", "/installed/Package/data/vhResources",
       "file:///installed/store/version"},
  };
  for (auto& each : cases) {
    // Paths are kept after their first use, so each platform needs services of its own.
    Services client;
    runAs(each.platform);
    auto& paths = the<ResourceCommon>();
    EXPECT_EQ(paths.AB_FILE_SUFFIX, each.suffix);
    EXPECT_EQ(paths.persistentDataPath(), each.local);
    EXPECT_EQ(paths.DEFAULT_AB_PATH(), each.packages);
    EXPECT_EQ(paths.GetInlayFilePath("version"), each.inlay);
    EXPECT_EQ(paths.GetLocalFilePath("server.data"), "file://" + each.local + "/server.data");

    EXPECT_EQ(paths.AB_PATH(), each.local + "/vhResources");
    paths.setAB_PATH("/elsewhere");
    // AB_PATH was already read above, so a later change of the folder has no effect on it;
    // setAB_PATH counts in the editor alone.
    paths.mPersistentDataPath = "/too/late";
    EXPECT_EQ(paths.AB_PATH(), each.platform == Platform::editor ? "/elsewhere" : each.local + "/vhResources");
  }
}

TEST_F(ResourcePaths, NameFilesOfTheServer) {
  // With a running clock the ticks in the address and in the expected text could differ.
  the<Clock>().hold();
  the<RuntimeEnvironment>().resServerUrl = "http://host/vhResources_abc";
  EXPECT_EQ(ResourceCommon::GetServerFilePath("ui/a.ab", false), "http://host/vhResources_abc/ui/a.ab");
  // The flag adds the ticks as a query, and the leading slash of the name does not double.
  EXPECT_EQ(ResourceCommon::GetServerFilePath("/ui/a.ab", true),
            "http://host/vhResources_abc/ui/a.ab?" + std::to_string(the<Clock>().localTicks()));
}

TEST_F(ResourcePaths, TellTheTypeByItsFolder) {
  struct Case {
    const char* path;
    ResourceType type;
  } cases[] = {
      {"artresources/prefabs/fx/hit", ResourceType::FX},
      {"artresources/prefabs/role/1", ResourceType::Model},
      {"ui/prefab/bag", ResourceType::UI},
      {"ui/fontsizes/x", ResourceType::WeakAsset},
      {"ArtResources/Textures/a", ResourceType::WeakAsset},
      {"map/10001", ResourceType::WeakAsset},
  };
  // The deeper folder decides: "ui/prefab" is UI, but "ui/fontsizes" is not.
  for (auto& each : cases) EXPECT_EQ(ResourceCommon::GetResType(each.path), each.type) << each.path;
  // This is no inverse of GetResType, which calls the same path a WeakAsset.
  EXPECT_EQ(ResourceCommon::GetAssetPath(ResourceType::Texture, "a"), "ArtResources/Textures/a");
  EXPECT_EQ(ResourceCommon::GetAssetPath(ResourceType::Lua, "lua/game"), "lua/game");
}

TEST_F(ResourcePaths, FromOutsideStayBelowTheirFolder) {
  // One leading slash is fine, and dots are too as long as they don't make up a whole ".."
  // segment.
  for (const char* good : {"a", "/ui/a b.ab", "map/..a/元宝.ab", "a/.b"}) EXPECT_TRUE(isInnerPath(good)) << good;
  // Refused are empty segments, ".." behind either kind of slash, colons and line breaks.
  for (const char* bad : {"", "/", "..", "a/../b", "a\\..\\b", "//a", "a//b", "a/", "c:a", "file://a", "a\nb"}) {
    EXPECT_FALSE(isInnerPath(bad)) << bad;
  }
}

}  // namespace
