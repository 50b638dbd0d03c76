/*
 * Checks how JSON and text tables are handed out, cached and looked into. The tests put made-up
 * texts in place through setScriptTexts, then read them through ConfigManager, which parses a
 * table once and shares that tree between C++ and Lua until Dispose forgets it. Init takes four
 * tables further, into the texts of LanUtil, the icons of ToolIconUtil and the asset lifetimes
 * passed to a callback. The texts must be set before the first read, as even a missing table is
 * remembered. Services comes first in the tests that use the<...>().
 */
#include <gtest/gtest.h>

#include "core/tables/config_manager.h"
#include "core/tables/json_util.h"
#include "core/tables/tool_icon_util.h"
#include "core/texts/filter_text.h"
#include "core/texts/lan_util.h"
#include "engine/classes/classes.h"
#include "engine/files/gzip.h"
#include "engine/log.h"
#include "engine/script/script_machine.h"
#include "tests/script_texts.h"

using namespace client;

namespace {

TEST(Tables, AreSharedByAllWhoReadThem) {
  Services services;
  setScriptTexts({{"effect", R"({"1": {"time": 5}})"}, {"broken", "{\n\"a\": 1,\n}"}});
  auto& tables = the<ConfigManager>();
  Json row = tables.getMiniJson("effect", true)["1"];
  // A Json row is a handle on the shared tree, not a copy, so this change shows in the next read
  // of the table.
  row.set("time", 6);
  EXPECT_EQ(tables.getMiniJson("effect", true).toJson(), R"({"1":{"time":6}})");
  tables.Dispose();
  // Dispose lets go of the cache, but whoever still holds a row keeps the old tree with its 6,
  // while a new read parses the text again and gets 5.
  EXPECT_EQ(row["time"].integer(), 6);
  EXPECT_EQ(tables.getMiniJson("effect", false)["1"]["time"].integer(), 5);

  // A text that doesn't parse is handed out as plain text. It is asked for twice so that the count
  // below proves that the fault is logged once.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(tables.getMiniJson("broken", true).text(), "{\n\"a\": 1,\n}");
  EXPECT_EQ(the<Log>().count("The table \"broken\" is no JSON: line 3: a key was expected"), 1u);
  EXPECT_THROW(tables.getMiniJson("missing", true), std::runtime_error);
}

TEST(Tables, GiveSingleValuesByPath) {
  // The id is 2^53 + 1, which a double can't hold, so it must stay an integer all the way. The
  // empty key is there for the path ".", which splits into two empty names and so leads to 7.
  Json tree = Json::parse(R"({"detail": [{"radius": 3.0}, {"radius": 3.5}], "id": 9007199254740993, "name": "x",
                              "text": " 12 ", "at": [1, "2.5", 3e0], "flag": true, "none": null, "": {"": 7}})");
  EXPECT_EQ(JsonUtil::getInt(tree, "detail.0.radius"), 3);
  EXPECT_EQ(JsonUtil::getFloat(tree, "detail.1.radius"), 3.5f);
  EXPECT_EQ(JsonUtil::getString(tree, "detail.0.radius"), "3");
  EXPECT_EQ(JsonUtil::getInt64(tree, "id"), 9007199254740993);
  EXPECT_EQ(JsonUtil::getInt(tree, "text"), 12);
  EXPECT_EQ(JsonUtil::getInt(tree, "."), 7);
  EXPECT_EQ(JsonUtil::getString(tree, "flag"), "True");
  EXPECT_EQ(JsonUtil::getVector3(tree, "at"), glm::vec3(1, 2.5, 3));
  EXPECT_EQ(JsonUtil::getMiniObject(tree, "detail.1").toJson(), R"({"radius":3.5})");
  // A path that leads nowhere gives 0 or no text, even where it goes on below a text or a number.
  // A value that is there but doesn't fit throws, as the next list shows.
  for (const char* missing : {"nothing", "none", "name.length", "detail.0.radius.x"}) {
    EXPECT_EQ(JsonUtil::getInt(tree, missing), 0) << missing;
    EXPECT_EQ(JsonUtil::getString(tree, missing), std::nullopt) << missing;
  }
  // An integer must be whole and fit into an int, so 3.5 and the large id throw. A list takes just
  // the indices that it has: with two entries, 2 and -1 are refused like "x".
  for (const char* wrong : {"detail.1.radius", "detail.2", "detail.x", "detail.-1", "name", "id", "flag"}) {
    EXPECT_THROW(JsonUtil::getInt(tree, wrong), std::invalid_argument) << wrong;
  }
  for (const char* wrong : {"nothing", "detail", "id"}) {
    EXPECT_THROW(JsonUtil::getVector3(tree, wrong), std::invalid_argument) << wrong;
  }
}

TEST(Tables, FillTheTextsIconsAndLivesOfAssetsAtStart) {
  Services services;
  // The text mixes a byte order mark, all three kinds of line ends, a line that is commented out,
  // blanks around a key, a second "=" within a value and an escaped line break. Of the two lines
  // for 6 the later one wins.
  setScriptTexts({{"lang",
                   "\xEF\xBB\xBF"
                   "1 = 确定\r\n//2=a\n\n 3 = {1}: a=b\\n \r4=\r=5\rno mark\n6=old\n6=new"},
                  {"errorCode", "1=error 1\n-7=error 7"},
                  {"toolIcon", "sword=weapons"},
                  {"common", R"({"HOLD_ASSETS": ["ui/a"], "TIMER_ASSETS": 5, "TIMER_ASSETS_TYPE": {"Model": 9}})"}});
  std::string lives;
  the<ConfigManager>().setAssetLife = {
      [&](Json held, Json byPath, Json byType) { lives = held.toJson() + byPath.toJson() + byType.toJson(); }};
  the<ConfigManager>().Init();

  EXPECT_EQ(LanUtil::getValue(1), "确定");
  EXPECT_EQ(LanUtil::getValue("3"), "{1}: a=b\n");
  // The error codes land in the same lookup as the texts of "lang".
  EXPECT_EQ(LanUtil::getValue("-7"), "error 7");
  EXPECT_EQ(LanUtil::getValue(6), "new");
  // A key without a text comes back as itself, and an empty value, as in "4=", counts as no text.
  for (const char* missing : {"2", "//2", "4", "5", "no mark"}) EXPECT_EQ(LanUtil::getValue(missing), missing);
  EXPECT_EQ(the<ToolIconUtil>().getValue("sword"), "weapons");
  EXPECT_EQ(the<ToolIconUtil>().getValue("axe"), "");
  // TIMER_ASSETS is 5 where a map is needed, so the callback gets null for it, while the other two
  // arrive as they were written.
  EXPECT_EQ(lives, R"(["ui/a"]null{"Model":9})");
}

TEST(Tables, AreSharedWithTheScripts) {
  Services services;
  setScriptTexts({{"item", R"({"7": {"name": "sword", "careers": [1, 2]}})"}, {"role", "gm"}, {"subRole", ""}});
  the<Classes>().add<ConfigManager, FilterText>();
  auto machine = std::make_unique<ScriptMachine>();
  // The second run has a new machine and an emptied cache. It must find "seen" unset again, or the
  // first script's change would have outlived Dispose.
  for (int run = 0; run < 2; ++run) {
    machine->addClass(classInfo<ConfigManager>());
    machine->addClass(classInfo<FilterText>());
    Value::List results = machine->runText(R"(
      local tables = ConfigManager.getInstance()
      local item = tables:getMiniJson("item", true)["7"]
      local seen = item.seen
      item.seen = true
      return item.name, #item.careers, seen, tables:getMiniJson("item", true)["7"].seen, tables:GetJson("role"),
             FilterText.GetInstance():GetFilterStr("gm!", FilterText.CHAT), FilterText.GetInstance():GetFilterStr(nil, 0)
    )");
    // An empty Value stands for nil: "seen" before it was set, and the filtered nil at the end.
    EXPECT_EQ(results, (Value::List{"sword", 2, {}, true, "gm", "*!", {}}));
    EXPECT_TRUE(the<ConfigManager>().getMiniJson("item", true)["7"]["seen"].flag());
    the<ConfigManager>().Dispose();
    machine = std::make_unique<ScriptMachine>();
  }
}

TEST(Tables, MayHaveAnyNumberOfLineBreaks) {
  Services services;
  std::string marks, breaks(1'000'000, '\n');
  // Each mark is two characters, a backslash and an "n", so 2,000,000 characters shrink to
  // 1,000,000 line breaks.
  for (size_t i = 0; i < breaks.size(); ++i) marks += "\\n";
  setScriptTexts({{"lang", "1=a" + marks + "b"}, {"errorCode", ""}, {"toolIcon", ""}, {"common", "{}"}});
  the<ConfigManager>().Init();
  EXPECT_EQ(LanUtil::getValue(1), "a" + breaks + "b");
}

TEST(Tables, AMissingOneIsLookedForAgainWhenAllAreForgotten) {
  Services services;
  auto& tables = the<ConfigManager>();
  setScriptTexts({});
  EXPECT_TRUE(tables.table("bodily").isNull());
  setScriptTexts({{"bodily", "{}"}});
  // The table exists by now, but the earlier miss is cached as null until Dispose.
  EXPECT_TRUE(tables.table("bodily").isNull());
  tables.Dispose();
  EXPECT_TRUE(tables.table("bodily").isMap());
}

TEST(Tables, CompressedOnesAreReadWholeOrNotAtAll) {
  ConfigManager tables;
  std::string text;
  for (int i = 0; i < 20000; ++i) text += std::to_string(i * i);
  std::string zipped = gzip(text);
  EXPECT_EQ(tables.unGZip(zipped), text);
  EXPECT_EQ(tables.unGZip(gzip("")), "");
  EXPECT_EQ(gunzip(zipped, text.size()), text);
  // The limit is inclusive: exactly the size of the text passes, one byte less throws.
  EXPECT_THROW(gunzip(zipped, text.size() - 1), std::runtime_error);
  // Half a file must throw rather than give the part that could be read. This comes before the
  // flipped bit below, which spoils the bytes in place.
  EXPECT_THROW(tables.unGZip(zipped.substr(0, zipped.size() / 2)), std::runtime_error);
  zipped[zipped.size() / 2] ^= 1;
  EXPECT_THROW(tables.unGZip(zipped), std::runtime_error);
  EXPECT_THROW(tables.unGZip("no gzip"), std::runtime_error);
}

TEST(Texts, ArePutTogetherStepByStep) {
  // The arguments go in one after the other, so what one brings in is open to the next: {1} gives
  // "{2}+{2}={2}{3}", then {2} gives "x+x=x{3}". {3} has no argument and stays.
  EXPECT_EQ(LanUtil::formateStr({"{1}+{1}={2}{3}", "{2}", "x"}), "x+x=x{3}");
  EXPECT_EQ(LanUtil::StringProfile({"a", "", "b"}), "ab");
}

}  // namespace
