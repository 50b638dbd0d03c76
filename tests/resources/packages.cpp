#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "core/environment/resource_common.h"
#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/values/json.h"
#include "packing/package_store.h"
#include "resources/packages/asset_life.h"
#include "resources/packages/resource_manager_ab.h"
#include "stepping.h"
#include "temporary_folder.h"

using namespace client;

namespace {

using Needs = std::vector<std::string>;

// Packages whose one asset has the package's name.
struct Packages : testing::Test {
  void SetUp() override {
    the<Application>().packageStore = folder.path();
    the<Assets>().inBackground = false;
  }
  void add(const std::string& package, Needs needs = {}) { store.add(package, {{package + ".bytes", package}}, needs); }
  ResourceManagerAB& start() {
    store.writeManifest();
    return *(manager = std::make_unique<ResourceManagerAB>());
  }
  void load(const std::string& package, ResourceType type = ResourceType::Atlas) {
    manager->Load(
        package, type,
        [&](const std::string& path, Asset* asset) { story += path + (asset->name == path ? " " : "? "); },
        [&](const std::string& path) { story += "-" + path + " "; });
  }
  void frames(int count = 1, double seconds = 0.034) {
    while (count-- > 0) {
      passFrames(1, seconds);
      manager->Update();
    }
  }
  std::string told() { return std::exchange(story, {}); }
  int opens(const std::string& package) { return the<Assets>().opens(fileOf(package)); }
  std::string fileOf(const std::string& package) { return root + "/" + package + ".ab"; }
  std::string open() {
    std::string names;
    for (AssetPackage* package : the<Assets>().packages()) names += package->name + " ";
    return names;
  }

  Stepped stepped;
  TemporaryFolder folder;
  const std::string root = folder / "vhResources";
  PackageStore store{root};
  std::unique_ptr<ResourceManagerAB> manager;
  std::string story;
};

TEST_F(Packages, OpenAfterAllThatTheyNeed) {
  add("c");
  add("b", {"c"});
  add("a", {"b", "c", "b"});
  start();
  load("a");
  load("a");
  EXPECT_EQ(told(), "") << "never inside the request";
  frames();
  EXPECT_EQ(open(), "");
  frames(2);
  EXPECT_EQ(open(), "c b ");
  frames();
  EXPECT_EQ(open(), "c b a ");
  EXPECT_EQ(told(), "a a ");
  load("a");
  EXPECT_EQ(told(), "");
  frames();
  EXPECT_EQ(told(), "a ");
  EXPECT_EQ(opens("a"), 1);

  for (int holder = 3; holder > 0; --holder) {
    EXPECT_EQ(open(), "c b a ");
    manager->Unload("a", 0);
  }
  EXPECT_EQ(open(), "");
}

TEST_F(Packages, OpenTenAtATime) {
  for (int i = 0; i < 12; ++i) add("p" + std::to_string(i));
  start();
  int asked = 0;
  for (int i = 0; i < 12; ++i) load("p" + std::to_string(i));
  the<Assets>().heldBack = [&](const std::string&) { return ++asked; };
  frames(2);
  EXPECT_EQ(asked, 10);
  the<Assets>().heldBack = nullptr;
  frames();
  EXPECT_EQ(told(), "p0 p1 p2 p3 p4 p5 p6 p7 p8 p9 ");
  frames();
  EXPECT_EQ(told(), "p10 p11 ");
}

TEST_F(Packages, TellEachRequesterOnceThatSomethingIsMissing) {
  for (const char* missing : {"a", "b", "d"}) {
    add("d");
    add("c");
    add("b", {"c", "d"});
    add("a", {"b"});
    start();
    std::filesystem::remove(fileOf(missing));
    load("b");
    load("a");
    load("a");
    frames(8);
    EXPECT_EQ(told(), *missing == 'a' ? "b -a -a " : "-b -a -a ") << missing;
    manager->Unload("b", 0);
    EXPECT_EQ(open(), "");
    EXPECT_TRUE(manager->nodes().empty());

    EXPECT_FALSE(manager->LoadSync("a", ResourceType::Atlas));
    EXPECT_EQ(open(), "");
    add(missing);  // it has been downloaded
    load("a");
    frames(8);
    EXPECT_EQ(told(), "a ") << "a new request tries again";
    manager->Destroy();
  }
}

TEST_F(Packages, ThatOnlyTheClientAsksForMayBeMissing) {
  const std::string atlas = "ui/atlases/common";
  add(atlas);
  add("window", {atlas});
  start();
  std::filesystem::remove(fileOf(atlas));
  load(atlas);
  frames(5);
  EXPECT_EQ(told(), "-" + atlas + " ");
  EXPECT_FALSE(the<Log>().has(atlas));
  load("window");
  frames(5);
  EXPECT_TRUE(the<Log>().has("资源加载失败 => " + atlas));
}

TEST_F(Packages, LoadNowWhatIsUnderWay) {
  add("b");
  add("a", {"b"});
  start();
  the<Assets>().heldBack = [](const std::string&) { return true; };
  load("a");
  frames();
  EXPECT_TRUE(manager->LoadSync("a", ResourceType::Atlas));
  EXPECT_EQ(told(), "");
  frames();
  EXPECT_EQ(told(), "a ");
  EXPECT_EQ(opens("a") + opens("b"), 2);
}

TEST_F(Packages, GivenBackWhileTheyOpenStayClosed) {
  add("a");
  start();
  load("a");
  frames();
  manager->Unload("a", 0);
  load("a");  // and wanted again in the same frame
  frames(2);
  EXPECT_EQ(told(), "a ");
  EXPECT_EQ(open(), "a ");
}

TEST_F(Packages, StayForTheirLives) {
  const int ever = 20;
  struct Case {
    int configured, givenBackWith, ticks;
  } cases[] = {
      {0, 0, 0},     {0, -1, 0},     {0, 1000, 5},  {0, 1001, 6},   {1000, 0, 5},
      {1000, -1, 0}, {1000, 200, 1}, {-1, 0, ever}, {-1, -1, ever},
  };
  add("a");
  for (auto& each : cases) {
    SCOPED_TRACE(std::to_string(each.configured) + " " + std::to_string(each.givenBackWith));
    the<AssetLife>().SetAssetLife(Json::list(), Json::map(), Json::map({{"Atlas", each.configured}}));
    start();
    auto ticksUntilClosed = [&](int most) {
      EXPECT_TRUE(manager->LoadSync("a", ResourceType::Atlas));
      manager->Unload("a", each.givenBackWith);
      int ticks = 0;
      for (; open() == "a " && ticks < most; ++ticks) frames(1, 0.21);
      return ticks;
    };
    ticksUntilClosed(each.ticks - 1);
    EXPECT_EQ(ticksUntilClosed(ever), each.ticks) << "wanted again, it gets its whole life back";
    manager->Destroy();
    EXPECT_EQ(open(), "");
  }
}

TEST_F(Packages, AreToldAnewHowLongToWait) {
  add("a");
  start();
  manager->LoadSync("a", ResourceType::Atlas);
  manager->Unload("a", 1000);
  manager->Unload("a", -1);
  EXPECT_EQ(open(), "a ");
  frames(1, 0.21);
  EXPECT_EQ(open(), "");
  manager->LoadSync("a", ResourceType::Atlas);
  manager->Unload("a", 1000);
  manager->UnloadUnusedAssets();
  EXPECT_EQ(open(), "");
}

TEST_F(Packages, CloseEarlyAndOpenAgainForANewcomer) {
  add("picture");
  add("window", {"picture"});
  start();
  Ref<Asset> picture = manager->LoadSync("picture", ResourceType::Texture);
  EXPECT_EQ(open(), "");
  the<Assets>().sweep();
  EXPECT_EQ(manager->LoadSync("picture", ResourceType::Texture), picture.get());

  load("window", ResourceType::UI);
  frames(2);
  EXPECT_EQ(open(), "picture ");
  frames();
  EXPECT_EQ(open(), "");
  EXPECT_EQ(told(), "window ");
  EXPECT_EQ(opens("picture"), 2);

  manager->Unload("picture", 0);
  manager->Unload("picture", 0);
  manager->Unload("window", 0);
  EXPECT_TRUE(manager->nodes().empty());
  EXPECT_TRUE(picture) << "somebody may still show it";
  picture = nullptr;
  the<Assets>().sweep();
  EXPECT_EQ(the<Assets>().living().size(), 1u) << "the manifest";
}

TEST_F(Packages, OpenedAgainMakeNoSecondCopyOfTheirAsset) {
  add("picture");
  add("window", {"picture"});
  start();
  Asset* picture = manager->LoadSync("picture", ResourceType::Texture);
  manager->LoadSync("window", ResourceType::Atlas);
  EXPECT_EQ(the<Assets>().packages().back()->referred<Asset>("picture"), picture);
}

TEST_F(Packages, OfScriptsAreGivenWholeAlsoWhenOthersNeededThemFirst) {
  add("game");
  add("a", {"game"});
  start();
  manager->LoadSync("a", ResourceType::Atlas);
  auto* scripts = dynamic_cast<AssetPackage*>(manager->LoadSync("game.ab", ResourceType::Lua));
  ASSERT_TRUE(scripts);
  EXPECT_TRUE(scripts->bytes("game.bytes"));
  manager->Unload("a", 0);
  manager->Unload("game", 0);
  EXPECT_EQ(open(), "game ");
}

TEST_F(Packages, MayAllEndInACallback) {
  add("a");
  add("b");
  start();
  manager->Load(
      "a", ResourceType::Atlas, [&](const std::string&, Asset*) { manager->Destroy(); }, nullptr);
  load("a");
  load("b");
  frames(3);
  EXPECT_EQ(told(), "");
  EXPECT_EQ(open(), "");
  load("b");
  frames(2);
  EXPECT_EQ(told(), "b ");
}

TEST_F(Packages, ThatNeedThemselvesLoadAllTheSame) {
  add("a", {"b"});
  add("b", {"a"});
  start();
  load("a");
  frames(4);
  EXPECT_EQ(told(), "a ");
  EXPECT_TRUE(the<Log>().has("a.ab needs itself"));
  manager->Unload("a", 0);
  EXPECT_TRUE(manager->nodes().empty());
}

TEST_F(Packages, LoadWithoutTheRestOfTooManyNeeds) {
  Needs crowd;
  for (int i = 0; i < 11'000; ++i) crowd.push_back(fmt::format("x{}", i));
  add("wide", crowd);
  for (int i = 0; i < 1'000; ++i) store.add(fmt::format("deep{}", i), {}, {fmt::format("deep{}", i + 1)});
  start();
  for (const char* package : {"wide", "deep0"}) {
    the<Log>().clear();
    manager->Load(package, ResourceType::Atlas, nullptr, nullptr);
    EXPECT_EQ(the<Log>().count("needs too many others in turn"), 1u) << package;
    EXPECT_LE(manager->nodes().size(), ResourceManagerAB::mostNeeds);
    manager->Destroy();
  }
}

TEST_F(Packages, BalanceOverThousandsOfSteps) {
  constexpr int count = 30;
  std::mt19937 random(7);
  auto name = [](int i) { return "p" + std::to_string(i); };
  for (int i = 0; i < count; ++i) {
    Needs needs;
    for (int need = i + 1; need < count && needs.size() < 3; need += 1 + random() % 6) needs.push_back(name(need));
    add(name(i), needs);
  }
  the<AssetLife>().SetAssetLife(Json::list({"p5"}), Json::map({{"p6", 500}}),
                                Json::map({{"Texture", 300}, {"ABRef", 250}}));
  start();
  std::filesystem::remove(fileOf("p4"));
  the<Assets>().heldBack = [&](const std::string&) { return random() % 2; };

  std::vector<std::string> held;
  int asked = 0, answered = 0;
  constexpr ResourceType types[] = {ResourceType::Texture, ResourceType::Atlas, ResourceType::UI};
  auto step = [&] {
    std::string package = name(random() % count);
    ResourceType type = types[random() % 3];
    switch (random() % 5) {
      case 0:
      case 1:
        ++asked;
        manager->Load(
            package, type,
            [&](const std::string& path, Asset*) {
              held.push_back(path);
              ++answered;
            },
            [&](const std::string&) { ++answered; });
        break;
      case 2:
        if (manager->LoadSync(package, type)) held.push_back(package);
        break;
      case 3:
        for (int i = 0; i < 4 && !held.empty(); ++i) {
          std::swap(held[random() % held.size()], held.back());
          manager->Unload(held.back(), int(random() % 3) * 300 - 300);
          held.pop_back();
        }
        break;
      default:
        frames();
    }
  };
  for (int i = 0; i < 5000; ++i) step();
  the<Assets>().heldBack = nullptr;
  frames(50);
  EXPECT_EQ(answered, asked);

  for (auto& package : held) manager->Unload(package, 0);
  frames(20, 0.21);
  EXPECT_FALSE(manager->nodes().empty());
  for (auto& [path, node] : manager->nodes()) {
    EXPECT_TRUE(node->requests == 0 && (node->held || !node->neededBy.empty())) << path << " is not what p5 needs";
  }
  manager->Destroy();
  manager.reset();
  the<Assets>().sweep();
  EXPECT_TRUE(the<Assets>().living().empty());
}

}  // namespace
