#include <gtest/gtest.h>

#include "engine/log.h"
#include "records/items/equip_vo.h"
#include "records/items/more_util.h"
#include "records/items/tool_util.h"
#include "tests/scripted.h"

using namespace client;

namespace {

class Items : public testing::Test {
 protected:
  Scripted lua{{{"lang", "100222 = [{0}]{1}[-]"}, {"item", R"({
    "130": {"style": 1, "name": "Blade", "color": 4, "part": 11, "attack": "12.0", "hit": "", "attack_min": 3,
            "health": 50, "crit_addit": 0.5, "effects": {"path": "glow"}, "fashion": 0, "time": 7},
    "1": {"style": 1, "color": 9, "health": 5, "effects": "none"},
    "2": {"style": 2, "name": "Tea", "batchUse": 2, "overlap": 99, "use_des": "Drink", "attribute": [4, 5]},
    "3": {"style": 200, "batchUse": 3}})"}}};
};

TEST_F(Items, AreWhatTheTableSays) {
  const struct {
    std::string item, members, values;
  } cases[] = {
      {"MoreUtil.PackVo('130')", "it, it.name, it.counts, it.attack, it.hit, it.hp, it.crit_addit, it.efffects.path",
       "EquipVO Blade 1 12 0 50 0.5 glow"},
      {"MoreUtil.PackVo('130').holyVO", "it.holy_id, it.attack_low, it.health", "130 3 50"},
      {"MoreUtil.PackVo('1')", "it.holyVO.holy_id, it.holyVO.health, it.efffects, it.fashionVo", "0 5 nil nil"},
      {"MoreUtil.PackVo('2')", "it, it.batchUse, it.overlap, it.shortDes, it.proList[2]", "PropsVO true 99 Drink 5"},
      {"MoreUtil.getVoById('3')", "it.batchUse, it.overlap, it.referenceId, it.outputDes, it.des", "false 1 -1  nil"},
      {"MoreUtil.PackVo('404')", "it:toString()", "[_packType:0,index:-1,id:404,count:1,tooltip:bind:0]"},
      {"MoreUtil.equip('404') or MoreUtil.props(nil)", "it", "nil"},
      {"EquipVO.getEquipVo('130')", "it.name, it.part, it.attack, it.hp, it.counts", "Blade 11 12 0 0"},
      {"EquipVO.getInstanceEquipVo(MoreUtil.equip('130'), '1')", "it.name, it.part, it.attack, it.efffects",
       "nil 0 12 nil"},
      {"MoreUtil.PackVo('130'):Clone()", "it, it.id, it.counts", "ToolBaseVO 130 1"},
  };
  for (auto& [item, members, values] : cases) {
    lua.run("it = " + item);
    EXPECT_EQ(lua.tell(members), values) << item;
  }
  EXPECT_TRUE(the<Log>().has("PackConfig找不到id为:404的装备") && the<Log>().has("PackConfig找不到id为:的道具"));
  EXPECT_EQ(static_cast<EquipVO&>(*MoreUtil::equip("130")).fashionVo->configTime, 7);

  lua.restart({});
  EXPECT_EQ(lua.tell("MoreUtil.PackVo('130'), EquipVO.getEquipVo('130').id"), "nil 130");
}

TEST_F(Items, ShareTheirEffectsWithTheTable) {
  lua.run("MoreUtil.PackVo('130').efffects.path = 'fire'");
  EXPECT_EQ(ToolUtil::table()["130"]["effects"]["path"].text(), "fire");
  lua.run("it, mine = EquipVO.New(), {HolySoldierVO.New()} it.proList, it.efffects = mine, mine[1]");
  EXPECT_EQ(lua.tell("it.proList == mine, it.efffects == mine[1]"), "true true");
}

TEST_F(Items, HaveAPackAndAColoredName) {
  const std::tuple<std::string, int, std::string> cases[] = {
      {"130", 10, "[ffb644]Blade[-]"}, {"1", 10, "[ffffff][-]"}, {"2", 2, "[ffffff]Tea[-]"}, {"3", 10, "[ffffff][-]"}};
  for (auto& [id, pack, name] : cases) {
    EXPECT_EQ(ToolUtil::getItemPackType(id), pack) << id;
    EXPECT_EQ(ToolUtil::getItemNameWithColor(id), name) << id;
  }
  EXPECT_EQ(ToolUtil::getItemNameWithColor(nullptr), "???");
}

TEST_F(Items, TakeAHolySoldierFromAMessageOrAnother) {
  lua.run(R"(local body = messages.encode("ProtoItem", {holy_soldier = {holy_soldier_id = 3, holy_soldier_crit = 8}})
             local first = HolySoldierVO.New()
             first:SetData(messages.decode("ProtoItem", body))
             second = HolySoldierVO.New()
             second:SetData(first))");
  EXPECT_EQ(lua.tell("second.holy_id, second.crit"), "3 8");
}

}  // namespace
