#include <gtest/gtest.h>

#include "core/scripts/lua_loader.h"
#include "core/tables/config_manager.h"
#include "engine/classes/classes.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node.h"
#include "engine/scenes/template_asset.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/texture_picture.h"
#include "packing/content_packer.h"
#include "resources/resource_manager.h"
#include "sample_folder.h"
#include "stepping.h"
#include "temporary_folder.h"

using namespace client;

namespace {

TEST(SampleContent, IsReadOutOfItsPackages) {
  Stepped stepped;
  TemporaryFolder folder;
  the<Application>().packageStore = folder.path();
  const std::string root = folder / "vhResources";
  packContent(sampleFolder / "content", root);
  ResourceManager::Instance();
  the<LuaLoader>().AddLuaPath("Lua/Config");
  the<ConfigManager>().Init();
  EXPECT_EQ(the<ConfigManager>().getMiniJson("common", false)["maxDownloadCount"].toInteger(), 3);
  EXPECT_EQ(the<Assets>().opens(root + "/lua/config.ab"), 1);

  the<Classes>().add<Label, TexturePicture>();
  auto* window = dynamic_cast<TemplateAsset*>(ResourceManager::Instance().LoadSync("LoadingWindow", ResourceType::UI));
  ASSERT_TRUE(window);
  Node& made = window->nodes.make();
  EXPECT_TRUE(made.child("New Node/LoadSlider/bottomLabel")->get<Label>());
  for (auto& line : the<Log>().lines()) EXPECT_EQ(line.level, LogLevel::info) << line.text;

  auto packed = std::filesystem::last_write_time(root + "/lua/config.ab");
  packContent(sampleFolder / "content", root);
  EXPECT_EQ(std::filesystem::last_write_time(root + "/lua/config.ab"), packed) << "nothing has changed";
}

TEST(SampleContent, IsPackedWithWhatItRefersTo) {
  TemporaryFolder folder;
  writeFile(folder / "content/UI/Atlases/Common.atlas", R"({"texture": "common.png", "sprites": {}})");
  writeFile(folder / "content/UI/Atlases/Common.png", "picture");
  writeFile(folder / "content/UI/Prefab/Bag.prefab",
            R"({"components": [{"class": "Sprite", "atlas": {"asset": "UI/Atlases/Common"}}]})");
  packContent(folder / "content", folder / "packed");
  Stepped stepped;
  the<Application>().packageStore = folder / "packed";
  AssetPackage* atlas = the<Assets>().open(folder / "packed/ui/atlases/common.ab");
  EXPECT_TRUE(atlas->has("common.atlas") && atlas->has("common.png"));
  AssetPackage* manifest = the<Assets>().open(folder / "packed/manifest/bundlemanifest.ab");
  EXPECT_EQ(*manifest->bytes("bundlemanifest"), R"({"ui/prefab/bag.ab":["ui/atlases/common.ab"]})");
  EXPECT_THROW(packContent(folder / "content", folder / "content"), std::exception) << "deletes nobody's files";
}

}  // namespace
