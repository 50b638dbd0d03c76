#include "resources/resource_manager.h"

#include <gtest/gtest.h>

#include "core/environment/inlay_files.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "core/scripts/lua_loader.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/objects/shared.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node_template.h"
#include "engine/scenes/template_asset.h"
#include "engine/script/script_log.h"
#include "packing/package_store.h"
#include "resources/asset_handle.h"
#include "stepping.h"
#include "temporary_folder.h"

using namespace client;

namespace {

struct ResourceManagers : testing::Test {
  ResourceManagers() {
    the<Application>().packageStore = folder / "installed";
    the<Application>().writableFolder = folder / "downloaded";
    the<Assets>().inBackground = false;
  }
  static ResourceManager& manager() { return ResourceManager::Instance(); }
  Stepped stepped;
  TemporaryFolder folder;
  PackageStore installed{folder / "installed/vhResources"};
  PackageStore downloaded{folder / "downloaded/vhResources"};
};

TEST_F(ResourceManagers, MapPathsByType) {
  installed.add("artresources/prefabs/fx/hit", {{"hit.prefab", R"({"name": "Hit"})"}});
  std::string path;
  manager().Load(
      "Hit", ResourceType::FX, [&](const std::string& mapped, Asset*) { path = mapped; }, nullptr);
  passFrames(3);
  EXPECT_EQ(path, "artresources/prefabs/fx/hit");
  EXPECT_TRUE(manager().LoadSync("HIT", ResourceType::FX));
  manager().Unload("hit", ResourceType::FX);
  manager().Unload(path);
  EXPECT_TRUE(manager().resourceManager.nodes().empty());

  EXPECT_THROW(manager().LoadSync("hit", ResourceType::FBX), std::invalid_argument);
  EXPECT_FALSE(manager().LoadSync("", ResourceType::FX));
  EXPECT_TRUE(the<ScriptLog>().has("不能输入空的字符串"));
  EXPECT_FALSE(manager().LoadSync("../../../secret", ResourceType::WeakAsset));
}

struct AssetHandles : ResourceManagers {
  AssetHandles() {
    for (std::string name : {"a", "b"}) installed.add("ui/prefab/" + name, {{name + ".prefab", "{}"}});
  }
  void load(const std::string& name) {
    auto arrived = [this](TemplateAsset& asset) { told += asset.name; };
    handle.load(name, ResourceType::UI, {&holder, arrived}, [this] { told += "!"; });
  }
  static int references(const std::string& name) {
    AssetNode* package = manager().resourceManager.find("ui/prefab/" + name);
    return package ? package->requests : 0;
  }
  Object holder;
  AssetHandle<TemplateAsset> handle;
  std::string told;
};

TEST_F(AssetHandles, GiveBackTheirOwnReferenceAndNoOther) {
  const std::pair<std::function<void()>, const char*> ways[]{
      {[&] { handle.drop(); }, ""},
      {[&] { load("b"); }, "b"},
      {[&] { load("missing"); }, "!"},
      {[&] { passFrames(3), load("a"); }, "aa"},
      {[&] { passFrames(3), handle.loadNow("missing", ResourceType::UI), told += handle.get()->name; }, "aa"},
      {[&] { handle.load("a", ResourceType::UI, [&](TemplateAsset&) { handle.drop(); }); }, ""},
      {[&] { holder.end(); }, ""},
  };
  manager().LoadSync("a", ResourceType::UI);  // somebody else's
  for (auto& [then, expected] : ways) {
    load("a");
    EXPECT_TRUE(handle.waiting() && handle.isFor("a"));
    then();
    passFrames(3);
    EXPECT_FALSE(handle.waiting());
    EXPECT_EQ(std::exchange(told, {}), expected);
    handle = {};
    EXPECT_EQ(references("a"), 1) << expected;
    EXPECT_EQ(references("b"), 0);
  }
}

TEST_F(AssetHandles, KeepASharedHolderUntilTheyAreAnswered) {
  struct Model : Shared {
    AssetHandle<TemplateAsset> handle;
  };
  auto model = std::make_shared<Model>();
  model->handle.load("a", ResourceType::UI, {model.get(), [this](TemplateAsset& asset) { told += asset.name; }});
  std::weak_ptr watched = std::exchange(model, nullptr);
  passFrames(3);
  EXPECT_EQ(told, "a");
  EXPECT_TRUE(watched.expired());
  EXPECT_EQ(references("a"), 0);
}

TEST_F(AssetHandles, HoldNothingOfAnotherKindOrOfPackagesThatEnded) {
  AssetHandle<Shader> shader;
  shader.load("a", ResourceType::UI, nullptr, [&] { told += "!"; });
  passFrames(3);
  EXPECT_EQ(told, "!");
  EXPECT_EQ(references("a"), 0);

  handle.loadNow("a", ResourceType::UI);
  manager().Destroy();
  manager().LoadSync("a", ResourceType::UI);
  handle.drop();
  EXPECT_EQ(references("a"), 1);
}

TEST_F(AssetHandles, OutliveARestartOfTheResources) {
  manager();
  int arrived = 0, failed = 0;
  AssetHandle<TemplateAsset> shown, waiting, missing;
  const Ref<TemplateAsset> picture = shown.loadNow("a", ResourceType::UI);
  const auto arrive = [&](TemplateAsset&) { ++arrived; };
  const auto fail = [&] { ++failed; };
  waiting.load("b", ResourceType::UI, arrive, fail);
  missing.load("c", ResourceType::UI, arrive, fail);
  the<LuaLoader>().renewPackages();
  EXPECT_TRUE(waiting.waiting() && missing.waiting());
  passFrames(3);
  EXPECT_TRUE(waiting.get());
  EXPECT_EQ(arrived, 1);
  EXPECT_EQ(failed, 1);
  EXPECT_TRUE(picture);
  for (auto* handle : {&shown, &waiting}) handle->drop();
  manager().UnloadUnusedAssets();
  EXPECT_TRUE(manager().resourceManager.nodes().empty());
}

TEST_F(ResourceManagers, SweepWhatNobodyRefersTo) {
  installed.add("ui/prefab/bag", {{"bag.prefab", R"({"name": "bag"})"}});
  manager().LoadSync("bag", ResourceType::UI);
  manager().Unload("bag", ResourceType::UI);
  manager().UnloadUnusedAssets();
  manager().UnloadUnusedAssets();
  EXPECT_EQ(the<Assets>().living().size(), 1u);
  passFrames(2);
  EXPECT_TRUE(the<Assets>().living().empty());
}

TEST_F(ResourceManagers, FindShadersByTheirOwnNames) {
  installed.add("artresources/shader/shader",
                {{"early.shader", R"({"name": "Custom/Gray"})"}, {"gray.shader", R"({"name": "Custom/Gray"})"}});
  ASSERT_TRUE(manager().LoadShader("Custom/Gray"));
  EXPECT_EQ(manager().LoadShader("Custom/Gray"), the<Assets>().packages().back()->load("gray")) << "the later one";
  EXPECT_EQ(manager().LoadShader("Custom/Red"), nullptr);
  EXPECT_EQ(the<Assets>().opens(the<ResourceCommon>().GetAssetBundlePath("artresources/shader/shader")), 1);
}

TEST_F(ResourceManagers, ReadPackagesAndTheirManifestWhereTheNewestAre) {
  installed.add("ui/prefab/bag", {{"bag.bytes", "old"}});
  installed.writeManifest();
  downloaded.add("ui/prefab/bag", {{"bag.bytes", "new"}}, {"ui/atlases/new"});
  downloaded.add("ui/atlases/new", {{"new.bytes", ""}});
  downloaded.writeManifest();
  the<RuntimeEnvironment>().checkVersion = true;
  manager();
  auto rootOf = [&](const char* package) {
    std::string file = the<ResourceCommon>().GetAssetBundlePath(package);
    return file.substr(folder.path().size() + 1, file.find("/vhResources") - folder.path().size() - 1);
  };
  EXPECT_EQ(rootOf("ui/prefab/bag"), "installed");
  the<InlayFiles>().known = true;
  EXPECT_EQ(rootOf("ui/prefab/bag"), "downloaded");
  manager().LoadSync("bag", ResourceType::UI);
  EXPECT_EQ(manager().resourceManager.nodes().size(), 2u) << "as the newer manifest says";
  the<InlayFiles>().paths = {"ui/prefab/bag.ab", "ui/atlases/new.ab"};
  EXPECT_EQ(rootOf("ui/prefab/bag"), "installed");
  EXPECT_EQ(rootOf("ui/atlases/new"), "downloaded") << "it is not where it should be";
}

TEST_F(ResourceManagers, OpenAnewWhatTheLoadingScreenTookFromAnOlderCopy) {
  installed.add("ui/prefab/loading", {{"loading.bytes", ""}}, {"ui/atlases/common"});
  installed.add("ui/atlases/common", {{"common.bytes", "old"}});
  installed.writeManifest();
  downloaded.add("ui/atlases/common", {{"common.bytes", "new"}});
  the<RuntimeEnvironment>().checkVersion = true;
  manager().LoadSync("loading", ResourceType::UI);
  Ref<Asset> shown = manager().LoadSync("common", ResourceType::Atlas);
  the<InlayFiles>().known = true;
  manager().LoadSync("common", ResourceType::Atlas);
  EXPECT_EQ(*the<Assets>().packages().back()->bytes("common"), "new");
  EXPECT_TRUE(shown);
  for (int holder = 0; holder < 2; ++holder) manager().Unload("common", ResourceType::Atlas);
  manager().Unload("loading", ResourceType::UI);
  EXPECT_TRUE(manager().resourceManager.nodes().empty());
}

TEST_F(ResourceManagers, GiveScriptsOneSetOfPackages) {
  for (const char* package : {"lua/game", "lua/config"}) {
    installed.add(package, {{"Main.bytes", "installed"}, {"lang.bytes", "installed"}});
    downloaded.add(package, {{"Main.bytes", "new"}, {"lang.bytes", "new"}});
  }
  the<RuntimeEnvironment>().checkVersion = the<InlayFiles>().known = true;
  manager();
  auto& scripts = the<LuaLoader>();
  scripts.AddLuaPath("Lua/Game");
  scripts.AddLuaPath("Lua/Config");
  EXPECT_EQ(scripts.ReadFile("Main"), "new");

  writeFile(folder / "downloaded/vhResources/lua/config.ab", "damaged");
  scripts.Dispose();
  scripts.renewPackages();
  EXPECT_EQ(scripts.ReadFile("Main"), "installed") << "scripts and tables belong together";
  EXPECT_EQ(the<Assets>().packages().size(), 2u);
}

}  // namespace
