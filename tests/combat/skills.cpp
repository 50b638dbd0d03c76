/*
 * Checks how skill rows are read from script tables, how ids are classified and how the player's
 * own skills are kept. The row tests feed JSON through Scripted and look at the typed fields,
 * including after the tables were replaced or edited. The OwnSkills tests drive SkillDataCenter
 * from Lua and collect the notifications it sends through AppFacade in a string, so that both the
 * state and the messages with their order are compared.
 */
#include <gtest/gtest.h>

#include "combat/skills/skill_config.h"
#include "combat/skills/skill_data_center.h"
#include "combat/skills/skill_util.h"
#include "core/hub/app_facade.h"
#include "engine/log.h"
#include "tests/scripted.h"

using namespace client;

namespace {

TEST(SkillRows, HaveValuesForEachStep) {
  // The rows mix nested lists, flat lists, plain numbers and numbers written as strings, because
  // the readers have to accept all of these shapes.
  Scripted lua({{"player_skill", R"({
    "411109001": {"onrushRange": [[1, 5], [2, 0]], "last_time": [0.5, "0.75"], "sky_hit": ["0", "1"],
                  "shake_gapPos": [[3, 9], [4, 9]], "hit_for": [[1, 2, 3]], "no_object_limit": 0, "force_shake": ""},
    "2": {"onrushRange": [1, 6], "last_time": [2, 3], "hit_back": [[1, 2, 3]], "need_target": 1,
          "detail": [{"use_cond": {"radius": 2.5, "distance": "4"}}]},
    "3": {"onrushRange": 7}})"},
                {"petSkill", R"({"2": {"name": "Bite"}, "newPetSkillEffect": {"9": 90}})"}});
  auto& skills = the<SkillConfig>();
  auto base = skills.row(411109001), other = skills.row(2);
  EXPECT_EQ(base->rushRange(0, 3), RushRange({1, 5}));
  // Step 2 holds the pair [2, 0], whose range of 0 means no rush; step 3 lies past the list, and
  // row 4 does not exist. None of them may fail.
  EXPECT_FALSE(base->rushRange(2, 3) || base->rushRange(3, 3) || skills.row(4)->rushRange(1, 3));
  // A flat pair serves whichever step is asked for, here step 2.
  EXPECT_EQ(other->rushRange(2, 3), RushRange({1, 6}));
  // A plain number is only the second half of the result; the first half comes from the second
  // argument, so 7 becomes {3, 7}.
  EXPECT_EQ(skills.row(3)->rushRange(1, 3), RushRange({3, 7}));
  EXPECT_EQ(base->lastTime(2), 0.75f);
  EXPECT_EQ(other->lastTime(2), 2);

  // Steps count from 1 and the string "0" is false; step 4, past the end, is false as well.
  EXPECT_TRUE(base->sky_hit.at(2) && !base->sky_hit.at(1) && !base->sky_hit.at(4));
  // The strength is the first number of the step's pair: step 2 has [4, 9].
  EXPECT_EQ(base->shakeStrength.at(2), 4);
  EXPECT_EQ(base->hit_for.at(1), glm::vec3(1, 2, 3));
  EXPECT_FALSE(other->hit_back);
  // For no_object_limit the presence of the key counts and not its value: 0 reads as true, a
  // missing key as false.
  EXPECT_TRUE(base->no_object_limit && base->force_shake && !other->no_object_limit && other->need_target);
  EXPECT_EQ(other->areaRadius + other->castDistance, 6.5f);

  EXPECT_EQ(skills.row(2, SkillTable::pet)->name, "Bite");
  EXPECT_EQ(SkillConfig::petSkillEffect("9"), 90);
  // A missing row is still an object that can be read; callers tell it by exists.
  EXPECT_FALSE(skills.row(2, SkillTable::monster)->exists);
}

TEST(SkillRows, AndSlotLevelsFollowAnUpdate) {
  Scripted lua(Scripted::Tables{{"player_skill", R"({"1": {"type": "001"}, "skill_lock": [2, 4]})"}});
  auto& skills = the<SkillConfig>();
  skills.initSkillLock();
  // Slot 0 has no level of its own, so [2, 4] fills slots 1 and 2 and the rest stay 0.
  EXPECT_EQ(skills.skillLock, (std::array{0, 2, 4, 0, 0}));
  EXPECT_TRUE(skills.isOpenSkillSlot(2, 4) && !skills.isOpenSkillSlot(2, 3));
  // Slots outside 0 to 4 are closed at whatever level, here 99, and have the level 0.
  EXPECT_FALSE(skills.isOpenSkillSlot(-1, 99) || skills.isOpenSkillSlot(5, 99) || skills.openSkillLevel(-1));
  EXPECT_TRUE(SkillUtil::aSelf(SkillUtil::getType(1)));

  lua.restart({{"player_skill", R"({"1": {"type": "110"}})"}});
  skills.initSkillLock();
  // Without skill_lock in the new table the levels fall back to defaults, 15 for slot 2, instead
  // of keeping the old 4.
  EXPECT_EQ(skills.openSkillLevel(2), 15);
  EXPECT_FALSE(SkillUtil::aSelf(SkillUtil::getType(1)));
}

TEST(SkillRows, ThatScriptsChangeInPlaceCountAtTheNextUse) {
  Scripted lua(
      Scripted::Tables{{"player_skill", R"({"1": {"type": "110", "detail": [{"use_cond": {"radius": 2}}]}})"}});
  auto& skills = the<SkillConfig>();
  EXPECT_EQ(skills.row(1)->areaRadius, 2);
  // The script edits the very table that was read before, without announcing it, so a row kept
  // from the first use must not be served unchecked.
  lua.run(R"(local row = Quellin.ConfigManager.getInstance():getMiniJson("player_skill", true)["1"]
             row.type = "001"
             row.detail[1].use_cond.radius = 3)");
  EXPECT_TRUE(SkillUtil::aSelf(SkillUtil::getType(1)));
  EXPECT_EQ(skills.row(1)->areaRadius, 3);
}

TEST(SkillIds, TellTheirKind) {
  EXPECT_TRUE(SkillUtil::isMulit(411110002) && SkillUtil::isPassive(420000001) && SkillUtil::isBase(-1001));
  // The sign matters: a negated id is not of the kind its digits would suggest.
  EXPECT_FALSE(SkillUtil::isMulit(411109001) || SkillUtil::isMulit(-411110002) || SkillUtil::isPassive(-420000001));
}

class OwnSkills : public testing::Test {
 protected:
  OwnSkills() {
    lua.run("PlayerData.getInstance().data = RoleData.New(); center = SkillDataCenter");
    the<AppFacade>().tellScripts = [this](std::string_view name, const Value& body, const Value&, const Value&) {
      story += fmt::format("{}:", name);
      // A plain body is written as its value; a table body goes through the loop below as
      // key=value pairs.
      if (!body.get<Table>()) story += body.as<std::string>() + " ";
      for (auto& [key, value] : body.toTable().value_or(Table())) story += key + "=" + value.as<std::string>() + " ";
    };
  }
  std::string toldAt(const std::string& script) {
    // Taking the story empties it, so each expectation sees just the messages of its own script.
    lua.run(script);
    return std::exchange(story, {});
  }

  Scripted lua;
  std::string story;
};

TEST_F(OwnSkills, ChangeTheirSlotsExceptTheFirst) {
  auto& slots = the<SkillDataCenter>().skillIDList;
  lua.run("center.UpdateSchemeSkill({})");
  EXPECT_EQ(slots, std::vector{411109001});
  // The leading 9 is not taken over: slot 0 keeps 411109001, which leaves {411109001, 11, 0}.
  lua.run("center.UpdateSchemeSkill({9, 11, 0})");
  // Slot 2 held 0, so no state update goes out for a skill that leaves.
  EXPECT_EQ(toldAt("center.UpdateSchemeSkill(2, 12)"),
            "sChangeSkillScheme:index=2 skillID=12 updateSkillEquipState:12 ");
  // Here 11 leaves slot 1, and its update comes before that of 13.
  EXPECT_EQ(toldAt("center.UpdateSchemeSkill(1, 13)"),
            "sChangeSkillScheme:index=1 skillID=13 updateSkillEquipState:11 updateSkillEquipState:13 ");
  EXPECT_EQ(toldAt("center.InterchangeSkill(1, 2)"), "changeSkillPos:index1=1 index2=2 ");
  // Slot 0 is fixed, 3 is past the end and -1 is below it: each call is logged and sends nothing.
  EXPECT_EQ(toldAt("center.UpdateSchemeSkill(0, 5); center.UpdateSchemeSkill(3, 5); center.InterchangeSkill(1, -1)"),
            "");
  EXPECT_EQ(the<Log>().count("Invalid Index Value: "), 3u);
  EXPECT_EQ(slots, (std::vector{411109001, 12, 13}));
  EXPECT_EQ(lua.tell("center.GetSkillIdByIndex(-1), center.GetSkillIdByIndex(2), center.HasEquipped(11)"),
            "0 13 false");
}

TEST_F(OwnSkills, AreUsableUnlessTheyCoolDown) {
  lua.run("skill = SkillListVO.New(); center.UpdateSkillData({[5] = skill}); center.UpgradeSkill(5, 41)");
  EXPECT_EQ(lua.tell("center.IsCanUseSkill(5), center.IsCanUseSkill(6), skill.IsMaxLevel"), "true false true");
  // Only a real change is told: neither the repeated call nor the unknown skill 6 adds a message.
  EXPECT_EQ(toldAt("center.SkillCool(5, true); center.SkillCool(5, true); center.SkillCool(6, true)"), "SkillCool:5 ");
  EXPECT_EQ(lua.tell("center.IsCanUseSkill(5)"), "false");
  EXPECT_EQ(toldAt("center.SkillCool(5, false); center.isSilence = true"), "");
  // Silence blocks the use through the center but leaves the skill's own flag alone.
  EXPECT_EQ(lua.tell("skill.isCanUse, center.IsCanUseSkill(5)"), "true false");
  // Asking for an unknown id yields a fresh record that is not stored, and the id 0 yields nil.
  EXPECT_EQ(lua.tell("center.GetSkillDataByID(6).skillID, center.skillData[6], center.GetSkillDataByID(0)"),
            "6 nil nil");
}

}  // namespace
