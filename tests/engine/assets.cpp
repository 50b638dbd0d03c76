/*
 * Checks the packages that hold assets: opening them, loading by name, references between
 * packages, closing, and refusing bad input. The fixture writes a small package to a temporary
 * folder; the tests open it through the shared Assets, or build an AssetPackage straight from a
 * list of files. What is loaded stays alive while something refers to it, and sweep clears away
 * the rest. The later tests feed damaged or huge files, which must be refused with one log line
 * and without endless work.
 */
#include "engine/packages/assets.h"

#include <gtest/gtest.h>

#include <fmt/format.h>

#include <random>

#include "engine/assets/atlas.h"
#include "engine/assets/text_asset.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/packages/opening_package.h"
#include "packing/package_writer.h"
#include "temporary_folder.h"
#include "waiting.h"

using namespace engine;

namespace {

// The length is given because the text has zero bytes, at which it would otherwise end. This is
// just the start of a PNG, up to the width of 64 and the height of 32.
const std::string picture = std::string("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\x40\0\0\0\x20", 24);

struct AssetPackages : testing::Test {
  // The members below are built before this body runs, so the services, the folder and the path
  // are ready. Their order matters too, as the path is made from the folder.
  AssetPackages() {
    the<Application>().packageStore = folder.path();
    client::writePackage(common, {{"common.png", picture},
                                  {"common.atlas", R"({"texture":"common.png","sprites":{"ok":[1,2,30,20,4]}})"},
                                  {"lang.bytes", "元宝"}});
  }
  Services services;
  TemporaryFolder folder;
  const std::string common = folder / "ui/common.ab";
};

TEST_F(AssetPackages, GiveTheirAssetsByName) {
  AssetPackage* package = the<Assets>().open(common);
  ASSERT_TRUE(package);
  // Two files are called "common". Without an ending the name gives the atlas here, while
  // "common.png" asks for the picture.
  auto* atlas = dynamic_cast<Atlas*>(package->load("common"));
  ASSERT_TRUE(atlas);
  EXPECT_EQ(atlas->name, "common");
  EXPECT_EQ(atlas->texture->width, 64);
  EXPECT_EQ(atlas->texture->height, 32);
  // The left border is the fifth number of the sprite.
  EXPECT_EQ(atlas->find("ok")->left, 4);
  // The texture that the atlas refers to and the one loaded by name are the same object, so a
  // picture isn't loaded twice.
  EXPECT_EQ(package->load("common.png"), atlas->texture.get());
  EXPECT_EQ(package->load("nothing"), nullptr);
  EXPECT_EQ(package->loadAll().size(), 3u);
  EXPECT_EQ(package->loadAll("common").size(), 2u);
  EXPECT_EQ(*package->bytes("lang.bytes"), "元宝");
}

TEST_F(AssetPackages, ReferToAssetsOfThoseThatTheyNeed) {
  client::writePackage(folder / "other.ab",
                       {{"other.atlas", R"({"texture":"ui/common"})"}, {"lost.atlas", R"({"texture":"ui/lost"})"}});
  AssetPackage* needed = the<Assets>().open(common);
  AssetPackage* package = the<Assets>().open(folder / "other.ab");
  package->needs = {needed};
  // References are looked up on loading, so the needed packages must be set before. The atlas gets
  // the very texture of the other package. A lost reference doesn't fail the load: the atlas comes
  // without a texture, and the log says so.
  EXPECT_EQ(dynamic_cast<Atlas*>(package->load("other"))->texture.get(), needed->load("common.png"));
  EXPECT_FALSE(dynamic_cast<Atlas*>(package->load("lost"))->texture);
  EXPECT_TRUE(the<Log>().has("refers to \"ui/lost\", which is missing"));
}

TEST_F(AssetPackages, CloseWithOrWithoutTheirAssets) {
  auto& assets = the<Assets>();
  for (bool keep : {true, false}) {
    AssetPackage* package = assets.open(common);
    Ref<AssetPackage> open = package;
    Ref<Asset> atlas = package->load("common");
    package->loadAll();
    // close leaves loaded assets to whoever refers to them; closeWithAssets ends them at once, so
    // that even a held Ref turns empty.
    keep ? package->close() : package->closeWithAssets();
    EXPECT_FALSE(open);
    EXPECT_EQ(bool(atlas), keep);
    assets.sweep();
    // If kept, the atlas and its texture survive the sweep. The third asset, the text, goes, as
    // nothing refers to it.
    EXPECT_EQ(assets.living().size(), keep ? 2u : 0u) << "the atlas refers to its texture";
    atlas = nullptr;
    assets.sweep();
    EXPECT_TRUE(assets.living().empty());
  }
  // This counts each opening, also of packages that are closed by now.
  EXPECT_EQ(assets.opens(common), 2);
}

TEST_F(AssetPackages, OpenInTheBackground) {
  auto& assets = the<Assets>();
  bool held = true;
  assets.heldBack = [&](const std::string&) { return held; };
  OpeningPackage first(common), missing(folder / "missing.ab");
  // The object ends at once, which gives up the opening. The added "" keeps this an expression:
  // OpeningPackage(common) alone would declare a variable named "common".
  OpeningPackage(common + "");  // given up
  EXPECT_FALSE(first.done());
  // finish doesn't wait for heldBack to give way. Waiting for it would hang here, as "held" is
  // still true.
  EXPECT_TRUE(first.finish()) << "now, whatever holds it back";
  held = false;
  waitUntil([&] { return missing.done(); });
  EXPECT_FALSE(missing.finish());
  EXPECT_EQ(the<Log>().count("missing.ab"), 0u) << "whoever needs it says so";
  // Just the first one is open: the one given up and the missing one leave no package behind.
  EXPECT_EQ(assets.packages().size(), 1u);
}

TEST_F(AssetPackages, RefuseDamagedFilesWithOneLine) {
  const std::string good = readFile(common);
  EXPECT_FALSE(the<Assets>().open("empty", ""));
  EXPECT_THROW(unpack(good, 1), std::runtime_error) << "more than is allowed";
  // The fixed seed gives the same damage in each run, so a failure can be repeated.
  std::mt19937 random(1);
  int refused = 0;
  for (int i = 0; i < 2000; ++i) {
    std::string bytes = good;
    // A quarter of the files are cut short; in the others one to three bytes are overwritten. Such
    // a change may hit nothing that matters, or write the byte that was there, so some packages
    // still open.
    if (i % 4 == 0) {
      bytes.resize(random() % bytes.size());
    } else {
      for (int changes = random() % 3; changes >= 0; --changes) bytes[random() % bytes.size()] = char(random());
    }
    the<Log>().clear();
    AssetPackage* package = the<Assets>().open("damaged", bytes);
    refused += !package;
    // A refused file gives exactly one line and an accepted one none. What opened must then also
    // get through loading and closing.
    EXPECT_EQ(the<Log>().lines().size(), package ? 0u : 1u);
    if (!package) continue;
    package->loadAll();
    package->closeWithAssets();
    the<Assets>().endFrame();
  }
  EXPECT_GT(refused, 1500);
}

TEST_F(AssetPackages, LimitTheValuesOfAllTheirFilesTogether) {
  const std::string half(1'600'000, '[');
  // Text files don't count towards the limit, so one template with 1,600,000 brackets passes
  // beside them. A template and an atlas together make 3,200,000, which is too much, though either
  // alone has no more than the one that passed.
  EXPECT_NO_THROW(AssetPackage("tables", {{"a.txt", half}, {"b.txt", half}, {"c.prefab", half}}));
  EXPECT_THROW(AssetPackage("templates", {{"a.prefab", half}, {"b.atlas", half}}), std::runtime_error);
}

TEST_F(AssetPackages, RefuseWhatTakesForEverToLoad) {
  struct Case {
    const char* wrong;
    std::vector<PackedFile> files;
    std::string asset, line;
  };
  auto prefab = [](const std::string& field, int count) {
    std::string list;
    for (int i = 0; i < count; ++i) list += (i ? "," : "") + field;
    // The outermost brace is left open so that a case can add more fields before it closes it.
    return R"({"components": [{"class": "X", "all": [)" + list + "]}]";
  };
  std::vector<PackedFile> chain;
  for (int i = 0; i < 10'000; ++i) {
    // Each template refers to the next, so loading the first would nest 10,000 deep.
    chain.push_back({fmt::format("{}.prefab", i), prefab(fmt::format(R"({{"asset": "{}"}})", i + 1), 1) + "}"});
  }
  // 10,000 references to a name that doesn't exist, among 20,000 files: trying every file for each
  // would take 200 million comparisons.
  std::vector<PackedFile> crowd{{"0.prefab", prefab(R"({"asset": "nobody"})", 10'000) + "}"}};
  for (int i = 1; i < 20'000; ++i) crowd.push_back({std::to_string(i) + ".txt", ""});
  std::string nodes = R"(, "children": [{})", components = R"({"components": [{"class": "X"})";
  // Together with the 10,000 references in its case this makes over 20,000 nodes to search for
  // each of them.
  for (int i = 0; i < 20'000; ++i) nodes += ",{}";
  for (int i = 0; i < 1000; ++i) components += R"(,{"class": "X"})";
  for (auto& [wrong, files, asset, line] :
       std::vector<Case>{{"a damaged file that many refer to",
                          {{"bad.obj", "f 1 2 3"}, {"0.prefab", prefab(R"({"asset": "bad"})", 100) + "}"}},
                          "0",
                          "bad.obj"},
                         {"a chain of assets", chain, "0", "too many assets that refer to each other"},
                         {"many references to assets", crowd, "0", "too many references to other assets"},
                         {"many references between nodes",
                          {{"0.prefab", prefab(R"({"node": "x"})", 10'000) + nodes + "]}"}},
                          "0",
                          "too many references between too many nodes"},
                         {"many components on one node",
                          {{"0.prefab", components + "]}"}},
                          "0",
                          "too many components on one node"}}) {
    the<Log>().clear();
    AssetPackage package("a.ab", files);
    package.load(asset);
    // The damaged file is referred to 100 times but told once, so its failure has to be
    // remembered. The other cases stop at their limit with one line.
    EXPECT_EQ(the<Log>().count(line), 1u) << wrong;
  }
}

TEST_F(AssetPackages, MayHaveAWindowOfThousandsOfAnchoredWidgets) {
  const std::string widget = R"({"components": [{"class": "Sprite"}, {"class": "BoxCollider"}, {"class": "Anchors",
      "leftTarget": {"node": "frame"}, "rightTarget": {"node": "frame"},
      "topTarget": {"node": "frame"}, "bottomTarget": {"node": "frame"}}]},)";
  std::string window = R"({"children": [)";
  // The counterpart to the limits above: 2500 widgets with four references each make 10,000, as
  // many as in the refused case, but among about 2500 nodes instead of 20,000. Their target comes
  // last, so it isn't built yet when they name it.
  for (int i = 0; i < 2500; ++i) window += widget;
  EXPECT_TRUE(AssetPackage("ui.ab", {{"bag.prefab", window + R"({"name": "frame"}]})"}}).load("bag"));
}

TEST_F(AssetPackages, AreNotNeededForBuiltInAssets) {
  the<Application>().dataFolder = folder.path();
  writeFile(folder / "built-in/loading/sdkConfig.txt", "true nosdk 3d 1");
  // Built-in assets are named by their path below "built-in" without the ending. One that has no
  // file gives null.
  auto* text = dynamic_cast<TextAsset*>(the<Assets>().builtIn().load("loading/sdkConfig"));
  ASSERT_TRUE(text);
  EXPECT_EQ(text->bytes, "true nosdk 3d 1");
  EXPECT_EQ(the<Assets>().builtIn().load("loading/sdk_logo"), nullptr);
}

}  // namespace
