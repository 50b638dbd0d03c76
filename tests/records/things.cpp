#include <gtest/gtest.h>

#include "engine/log.h"
#include "records/items/body_equip_update_vo.h"
#include "records/role/faction_vo.h"
#include "records/role/fu_ben_util.h"
#include "records/role/team_vo.h"
#include "records/things/an_category.h"
#include "records/things/player_data.h"
#include "records/things/sc_data.h"
#include "records/things/script_hooks.h"
#include "tests/scripted.h"

using namespace client;

namespace {

TEST(Records, FindTheirModelsByTheirIds) {
  Scripted lua(Scripted::Tables{{"robot", R"({"7": {"jid": 70}})"}});
  const std::pair<std::string, std::string> cases[] = {
      {"it.kind, it.cid = 2, '7'", "Monster/70 Monster/500000003"},
      {"it.kind, it.cid = 3, '8'", "Monster/8 Monster/801010001"},
      {"it.kind, it.cid, it.srcCid, it.category = 3, '7', 'well', 'FX/'", "FX/well FX/801010001"},
      {"it.kind = 5", " nil"},
      {"it = UsData.New(); it.career = 2", "Role/20001 Role/20001"},
  };
  for (auto& [filling, paths] : cases) {
    lua.run("it = AnData.New(); " + filling);
    EXPECT_EQ(lua.tell("it.modelPath, it.defaultModelPath"), paths) << filling;
  }
  EXPECT_EQ(MountsData(61, -1).modelPath(), "Monster/61");
}

TEST(Records, HaveNothingToLoadWhereATableNamesNoModel) {
  Scripted lua({{"wing", R"({"1": {"srcId": 11}})"},
                {"talisman", R"({"1": {"srcId": ["a", "b"]}, "2": {"srcId": {"1": "c"}}})"},
                {"cloak_model", R"({"1": {"model": "red"}})"}});
  EXPECT_EQ(AnCategory::GetWingModelPath(1), "Monster/11");
  EXPECT_EQ(AnCategory::GetPiFengModelPath(1), "Monster/red");
  EXPECT_EQ(AnCategory::GetTalismanModelPath(1, 1), "Monster/b");
  EXPECT_EQ(AnCategory::GetTalismanModelPath(2, 1), "Monster/c");
  for (int twice = 0; twice < 2; ++twice) {
    EXPECT_EQ(AnCategory::GetWingModelPath(2) + AnCategory::GetPiFengModelPath(2) +
                  AnCategory::GetTalismanModelPath(1, 2) + UsData().xianqiPath() + UsData().spoorPath() +
                  PetData().modelPath(),
              "");
  }
  EXPECT_EQ(the<Log>().count("The tables name no model"), 5u);
}

TEST(Records, OfAnUnknownPetTakeTheFirstAppearance) {
  Scripted lua;
  lua.run("cfg_new_beast_module = {{module_name = 'cat'}, [5] = {module_name = 'fox'}}");
  PetData pet;
  pet.appearanceId = 5;
  EXPECT_EQ(pet.modelPath(), "Monster/fox");
  pet.appearanceId = 6;
  EXPECT_EQ(pet.modelPath(), "Monster/cat");
  EXPECT_EQ(pet.appearanceId, 1);
  EXPECT_TRUE(the<Log>().has("宠物配置没有这个宠物id:6"));
}

TEST(Records, ShowFashionInPlaceOfEquipment) {
  Scripted lua(Scripted::Tables{{"item", R"({"1": {"srcCid": "mail"}, "2": {"srcCid": "silk"},
                                             "3": {"srcCid": "sword"}, "4": {"srcCid": "fan"}})"}});
  lua.run(R"(role = RoleData.New()
             PlayerData.getInstance().data = role
             role:AddEquipData(2, "1", false)
             role:AddEquipData(11, "3", false).luckValue = 7)");
  EXPECT_EQ(lua.tell("role.modelPath, role.weaponPath, role:HasEquip('3')"), "Role/mail Role/sword false");
  lua.run("role.fashionList[2] = EquipVO.getEquipVo('2'); fan = role:AddEquipData(11, '4', true)");
  EXPECT_EQ(lua.tell("role.modelPath, role.weaponPath, fan.luckValue, role:HasEquip('4')"),
            "Role/silk Role/fan 7 true");

  lua.run(R"(role.nickname, role.wingId, role.petId = "Li", 3, 9
             doll = PlayerData.getInstance():GetUIModelData()
             doll.fashionList[2] = nil)");
  EXPECT_EQ(lua.tell("doll.nickname, doll.wingId, doll.petId, doll.IsUI, doll.equipData == fan"), "nil 3 0 true true");
  EXPECT_EQ(lua.tell("doll.modelPath, role.modelPath"), "Role/mail Role/silk");
}

TEST(Records, DecorateThePlayersNames) {
  Scripted lua(Scripted::Tables{{"lang", "132050 = 's helper\n102641 = 's copy"}});
  lua.run("local role = RoleData.New(); role.roleId = 1; PlayerData.getInstance().data = role");
  the<FuBenUtil>().isCrossServer = true;
  const std::pair<std::string, std::string> cases[] = {
      {"", "East\nLi"},
      {"it.kind = 10", "Li"},
      {"it.masterId = 1", "Li's helper"},
      {"it.masterId, it.is_offline_hook = 2, true", "East\nLi's helper"},
      {"it.is_offline_hook, it.onLine = true, 1", "Li"},
      {"it.onLine = 1", "Li's copy"},
      {"it.onLine, it.shadowTargetId = 1, 5", "East\nLi"},
      {"Quellin.FuBenUtil.isCrossServer = false", "Li"},
  };
  for (auto& [filling, name] : cases) {
    lua.run("it = UsData.New(); it.nickname, it.worldName = 'Li', 'East'; " + filling);
    EXPECT_EQ(lua.tell("it.nickname"), name) << filling;
  }
}

TEST(Records, AreChangedByBothSidesDownToTheirLists) {
  Scripted lua;
  auto user = lua.run(R"(user = UsData.New()
                         local member = TeamMemVo.New()
                         member.id = 1 << 60
                         table.insert(user.teamVo.mems, member)
                         user.factionVo.index = 4
                         return user)")
                  .share<UsData>();
  EXPECT_FALSE(user->teamVo->IsInTeam(1LL << 60));
  user->teamVo->hasTeam = true;
  user->hunterBuffList.push_back(8);
  EXPECT_EQ(lua.tell("user.teamVo:IsInTeam(1 << 60), user.hunterBuffList[1]"), "true 8");
  EXPECT_TRUE(user->IsSameFaction(*user));
  lua.run("user.factionVo = nil");
  EXPECT_FALSE(user->IsSameFaction(*user));

  auto exit = lua.run("exit, list = Quellin.ExitData.New(), {1}; exit.sceneId, exit.endPos = 3, list; return exit");
  lua.run("list[2] = 2");
  EXPECT_EQ(exit.get<ExitData>()->targetSceneId, 3);
  EXPECT_EQ(exit.get<ExitData>()->sceneId, 0);
  EXPECT_EQ(exit.get<ExitData>()->landings().toJson(), "[1,2]") << "it is the script's own list";
  EXPECT_EQ(lua.tell("exit.endPos == list, (function() exit.endPos = user return exit.endPos == user end)()"),
            "true true");
}

TEST(Records, HaveNoTextsAndBytesUntilSomebodySetsThem) {
  Scripted lua;
  const std::pair<std::string, const char*> cases[] = {
      {"FactionVo", "name leaderName intro"},
      {"FriendVO", "name factionName"},
      {"TeamMemVo", "name"},
      {"ChatSendVO", "wcontent vcontent"},
      {"VoiceMsgVO", "vcontent"},
      {"ToolVO", "id tooltip name des windowName model shortDes"},
      {"PropsVO", "id name"},
      {"EquipVO", "id name material"},
      {"UsData", "cid material modelSrc headSrc effect league_name serverPrev worldName"},
  };
  for (auto& [name, texts] : cases) {
    lua.run("record, wrong = (Quellin." + name + " or " + name + ").New(), ''\nfor text in ('" + texts +
            R"('):gmatch('[%a_]+') do
               local first = record[text]
               record[text] = ''
               local set = record[text]
               record[text] = nil
               if first ~= nil or set ~= '' or record[text] ~= nil then wrong = wrong .. text .. ' ' end
             end)");
    EXPECT_EQ(lua.tell("wrong"), "") << name;
  }
  EXPECT_EQ(lua.tell("UsData.New().weaponPath, UsData.New().spoorPath"), "nil nil");
}

TEST(OwnRole, AnswersAlsoBeforeLogin) {
  Scripted lua;
  lua.run("own = PlayerData.getInstance()");
  const std::string questions =
      "own.baseSkill, own:isRoleAll(0), own:isRoleThing(0), own:isRoleOrShadow(1), "
      "own:isRoleThing(2), own:isRoleAll(3), #own:GetBodyList(1), #own:GetBodyList(0)";
  EXPECT_EQ(lua.tell(questions + ", own:GetUIModelData()"), "0 false false false false false 0 0 nil");

  lua.run("own.data = RoleData.New(); own.data.roleId, own.data.petId, own.data.career = 1, 2, 3");
  auto body = std::make_shared<BodyEquipUpdateVO>();
  the<PlayerData>().data->bodyList = {body};
  EXPECT_EQ(lua.tell(questions), "411309001 true false true true false 0 1");
  lua.run("own.data.partnerId, own.data.career, own.PartnerData = 3, -1, UsData.New()");
  the<PlayerData>().PartnerData->bodyList = {body, body};
  EXPECT_EQ(lua.tell(questions), "0 false false true true true 2 1");
}

TEST(ScriptHooks, AreFoundByNameAndNeverStopTheirCaller) {
  Scripted lua;
  for (int twice = 0; twice < 2; ++twice)
    EXPECT_FALSE(UserModel::IsShieldAppearance("wing") || PlayerModel::Attacked());
  EXPECT_EQ(the<Log>().count("The scripts have no function"), 1u);

  lua.restart({});
  lua.run(R"(UserModel = {IsShieldAppearance = function(layer) return layer == "wing" end}
             PlayerModel = {Attacked = function() error("ouch") end})");
  EXPECT_TRUE(UserModel::IsShieldAppearance("wing"));
  EXPECT_FALSE(UserModel::IsShieldAppearance("cloak"));
  EXPECT_FALSE(PlayerModel::Attacked());
  EXPECT_TRUE(the<Log>().has("ouch"));
}

}  // namespace
