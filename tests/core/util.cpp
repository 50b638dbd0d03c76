/*
 * Checks the general helpers that game code leans on: turning script values into numbers, random
 * numbers, digests, addresses, finding and replacing nodes and components, the component pool and
 * built-in templates. Most tests stand alone and state the edge rules of one helper. Those that
 * touch nodes need a Stepped first, and those that read files or device data set the fields of the
 * shared Application before they call.
 */
#include "core/util.h"

#include <gtest/gtest.h>

#include <set>

#include "core/core_classes.h"
#include "core/pool_manager.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/scenes/node_template.h"
#include "engine/scenes/scenes.h"
#include "engine/values/json.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"

using namespace client;

namespace {

struct Label : Component {};
struct ScrollLabel : Label {};

TEST(Util, NumbersFromWhatScriptsGive) {
  struct Case {
    Value value;
    int whole;
    // Whole numbers are rounded to the nearest, a half to the even one: 2.5 gives 2, but 3.5 gives
    // 4. Decimals are rounded to two places, so 3.14159 becomes 3.14. Nothing counts as 0.
    float decimals;
  } cases[] = {{"12", 12, 12},    {2.5, 2, 2.5}, {3.5, 4, 3.5}, {3.14159, 3, 3.14f},
               {-0.6, -1, -0.6f}, {{}, 0, 0},    {true, 1, 1}};
  for (auto& each : cases) {
    EXPECT_EQ(Util::Int(each.value), each.whole);
    EXPECT_EQ(Util::Long(each.value), each.whole);
    EXPECT_EQ(Util::Float(each.value), each.decimals);
  }
  // 3e9 is above the largest int, 2,147,483,647, and throws instead of wrapping round. Long takes
  // it.
  EXPECT_THROW(Util::Int(3e9), std::invalid_argument);
  EXPECT_THROW(Util::Int("hero"), std::invalid_argument);
  EXPECT_EQ(Util::Long(3e9), 3'000'000'000);
}

TEST(Util, RandomNumbersStayBetweenTheirEnds) {
  Services services;
  std::set<int> seen;
  for (int i = 0; i < 1000; ++i) {
    seen.insert(Util::Random(1, 4));
    float part = Util::Random(-1.0f, 1.0f);
    EXPECT_TRUE(part >= -1 && part <= 1);
  }
  // For integers the upper end is left out, so 4 doesn't turn up; equal ends give that very
  // number. With 1000 draws it is next to impossible that one of the three is missed by chance.
  EXPECT_EQ(seen, (std::set{1, 2, 3}));
  EXPECT_EQ(Util::Random(5, 5), 5);

  auto afterSeed = [](uint32_t seed) {
    the<Random>().seed(seed);
    // The wide range makes it very unlikely that two seeds agree by accident.
    return Util::Random(0, 1 << 30);
  };
  EXPECT_EQ(afterSeed(1), afterSeed(1));
  EXPECT_NE(afterSeed(1), afterSeed(2));
}

TEST(Util, TextsAndDigests) {
  // The id is what follows the last underscore, or the whole text if there is none.
  EXPECT_EQ(Util::Uid("1_22_333"), "333");
  EXPECT_EQ(Util::Uid("333"), "333");
  EXPECT_EQ(Util::Uid("1_"), "");
  // On a key that both have, the first dictionary wins.
  EXPECT_EQ(Util::MergeDic({{"a", "1"}}, {{"a", "2"}, {"b", "3"}}), (Util::Dictionary{{"a", "1"}, {"b", "3"}}));

  TemporaryFolder folder;
  Services services;
  // The writable folder is "ours", so "secret" lies beside it. That file exists and can be read,
  // yet md5file must refuse it just like a missing one.
  the<Application>().writableFolder = folder / "ours";
  for (const char* file : {"ours/hero", "secret"}) writeFile(folder / file, "hero");
  EXPECT_EQ(Util::md5("hero"), "f04af61b3f332afa0ceec786a42cd365");
  EXPECT_EQ(Util::md5file(folder / "ours/hero"), Util::md5("hero"));
  for (const char* bad : {"ours/nobody", "secret"}) EXPECT_THROW(Util::md5file(folder / bad), std::runtime_error);
}

TEST(Util, AddressesOfDevicesAndServers) {
  Services services;
  EXPECT_EQ(Util::GetIPAddress("", "10.0.0.1"), "10.0.0.1");
  // An address that is empty or far too long gives way to the second argument.
  EXPECT_EQ(Util::GetIPAddress(std::string(100, 'x'), "10.0.0.1"), "10.0.0.1");
  EXPECT_EQ(Util::GetIPAddress("127.0.0.2", "10.0.0.1"), "127.0.0.2");
  EXPECT_EQ(Util::GetMacAdress(), "device");
  the<Application>().hardwareAddress = "02:00:0a:00:00:01";
  // Colons are dropped and letters raised. Without a hardware address the answer is the text
  // "device".
  EXPECT_EQ(Util::GetMacAdress(), "02000A000001");
}

TEST(Util, FindsAndReplacesNodesAndComponents) {
  Stepped stepped;
  Node& window = the<Scenes>().make();
  Node& title = window.addChild("title");
  Node& text = title.addChild("text");
  Label* label = &text.add<ScrollLabel>();
  EXPECT_EQ(Util::Child(&window, "title/text"), &text);
  // Peer starts from the node's parent, so the path names the title itself again. The window has
  // no parent, which gives null below.
  EXPECT_EQ(Util::Peer(&title, "title/text"), &text);
  EXPECT_EQ(Util::Peer(&window, "title"), nullptr);
  EXPECT_EQ(Util::Get<Label>(&window, "title/text"), label);
  // Add replaces what is there: the ScrollLabel counts as a Label and goes, so one component is
  // left. The old pointer must not be used after this, hence the assignment.
  label = Util::Add<Label>(&text);
  EXPECT_EQ(text.components().size(), 1u);
  EXPECT_EQ(Util::Get<Label>(&window, "title/text"), label);
  window.addChild();
  Util::ClearChild(&window);
  EXPECT_TRUE(window.children().empty());
}

TEST(KeyBorad, LeavesTheTemplatesThatHaveIt) {
  Stepped stepped;
  addCoreClasses();
  Node& node = NodeTemplate::from(Json::parse(R"({"components": [{"class": "KeyBorad"}]})")).make();
  EXPECT_TRUE(node.components().empty());
  // The component is left out quietly: a line in the log would mean that its class was unknown or
  // failed.
  EXPECT_EQ(the<Log>().lines().size(), 0u);
}

TEST(PoolManager, KeepsLivingComponentsOnceEach) {
  Stepped stepped;
  Node& node = the<Scenes>().make();
  auto label = [&] { return &node.add<Label>(); };
  EXPECT_FALSE(PoolManager::returnToPool(label()));
  // -1 means that there is no pool for the type, unlike 0 for an empty one.
  EXPECT_EQ(PoolManager::countByType<Label>(), -1);
  PoolManager::initTypePool<Label>(2);
  // A second call doesn't change the maximum of 2. With 9 the pool would take the label that is
  // refused below.
  PoolManager::initTypePool<Label>(9);
  Label *first = label(), *second = label();
  // "first" comes twice: the second return succeeds but adds nothing, so four returns make three
  // entries.
  for (Label* each : {first, second, first, label()}) EXPECT_TRUE(PoolManager::returnToPool(each));
  EXPECT_FALSE(PoolManager::returnToPool(label())) << "one more than its maximum is enough";
  EXPECT_EQ(PoolManager::countByType<Label>(), 3);
  first->destroy();
  // The destroyed "first" is passed over. Taking one leaves it in the pool, so the next call gives
  // the same label until removeOne takes it out.
  EXPECT_EQ(PoolManager::getFromPool<Label>(), second);
  EXPECT_EQ(PoolManager::getFromPool<Label>(), second);
  PoolManager::removeOne(second);
  EXPECT_EQ(PoolManager::countByType<Label>(), 1);
}

TEST(Util, LoadsABuiltInTemplateOrNone) {
  Stepped stepped;
  TemporaryFolder folder;
  the<Application>().dataFolder = folder.path();
  writeFile(folder / "built-in/tips.prefab", R"({"name": "tips"})");
  writeFile(folder / "built-in/note.txt", "no template");
  ASSERT_TRUE(Util::LoadPrefab("tips"));
  EXPECT_EQ(Util::LoadPrefab("tips")->nodes.make().name, "tips");
  // The file note.txt is there, but it is no template, so the answer is null as for a missing
  // file.
  EXPECT_EQ(Util::LoadPrefab("note"), nullptr);
  EXPECT_EQ(Util::LoadPrefab("missing"), nullptr);
}

}  // namespace
