#include "features/dungeon/fu_ben_proxy.h"
#include "features/guild/faction_proxy.h"
#include "features/guild/faction_util.h"
#include "features/league_war/hegemont_proxy.h"
#include "features/marriage/marry_proxy.h"
#include "features/sworn/sworn_proxy.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/dungeon.h"
#include "messages/core/league_war.h"
#include "messages/core/logic.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "records/role/fu_ben_util.h"
#include "records/role/money_data.h"
#include "records/role/team_vo.h"
#include "records/things/player_data.h"
#include "tests/features/feature_world.h"

#include <set>

namespace client {
namespace {

struct FeatureRequests : FeatureWorld {
  struct Case {
    std::string name, body;  // in Lua
    Frame frame;
  };
  void check(const std::vector<Case>& cases) {
    for (const Case& each : cases) {
      lua(fmt::format("LuaUtil.SendNotification('{}', {}, false)", each.name, each.body));
      EXPECT_EQ(sent(), each.frame) << each.name << " with " << each.body;
      asked.insert(each.name);
    }
  }
  std::set<std::string> asked;
};

TEST_F(FeatureRequests, EveryNotificationSendsItsFrame) {
  role->moneyData->gold = 50;
  role->teamVo->isLeager = true;
  enter();
  the<FactionUtil>().treasureEndPoint = {12.9f, 34};
  constexpr int64_t large = 5'000'000'000;

  const std::pair<const char*, int> bare[] = {{"sFubenExit", 10400902},
                                              {"sFubenPause", 10400904},
                                              {"sStartFuben", 10400915},
                                              {"sExitNewbie", 10400907},
                                              {"sEnterFieldFuben", 10401511},
                                              {"sKillPeople", 10401401},
                                              {"sEnterFourXiang", 10401501},
                                              {"sNewBieFubenFight", 10400936},
                                              {"sBossLastHit", 10400935},
                                              {"sFubenList", 10400918},
                                              {"sFubenChapter", 10400911},
                                              {"sFubenMopupInfo", 11401201},
                                              {"sFubenFastMopup", 11401203},
                                              {"sFubenOverMopup", 11401204},
                                              {"sFubenMopupStop", 11401204},
                                              {"sFubenMopupAward", 11401205},
                                              {"sFubenMoneyMopup", 11401206},
                                              {"sFubenMopupMoney", 11401207},
                                              {"sMopupLeftTimes", 11401208},
                                              {"sFubenFastTime", 10400913},
                                              {"sFubenTeamInfo2", 10100301},
                                              {"sFubenRecruitAll", 10100402},
                                              {"sFubenDissolve", 10100415},
                                              {"sFubenTeamFriend", 10100403},
                                              {"sTeamerCloseWindow", 10100418},
                                              {"sEnterHegemont", 10400317},
                                              {"sHasFaction", 10100622},
                                              {"sExitFactionFight", 10400304},
                                              {"sEnterFactionGuard", 10400319},
                                              {"sFactionProtectRank", 10100644},
                                              {"s_FECarPosition", 10400325},
                                              {"sRequestMarry", 10101401},
                                              {"sRequestPrayer", 10101410},
                                              {"sOpenSwornPanel", 10101702},
                                              {"sPartCompany", 10101705},
                                              {"sEasyFormTeam", 10101706},
                                              {"sOpenSwornMissionPanel", 10101707}};
  for (auto [name, id] : bare) check({{name, "nil", id}});

  check({
      {"sExchallengeFuben", "'7,2,0'", Proto10400901{.script_sort = 7, .piece = 2, .chapter = 1}},
      {"sExchallengeFuben", "{7, 2, 100}", Proto10400919{.script_sort = 7, .inc_times = 1, .cur_gold = 50}},
      {"sMopupFuben", "{7, 2, 0}", Proto10400901{.script_sort = 7, .piece = 2}},
      {"sFubenInto", "{8, -1}", Proto10400919{.script_sort = 8, .inc_times = 1, .cur_gold = 50}},
      {"sFubenInto", "{9, 0}", Proto10100414{.script_sort = 9}},
      {"sFubenStart", "nil", Proto10400905{}},
      {"sDramaFubenStart", "'5'", Proto10400930{.scene_id = 5}},
      {"sPlayerJumpOver", "{x = 1.5, y = 2}", Proto10400114{.pixel_x = 1.5f, .pixel_y = 2}},
      {"sPlayerSlide", "{x = 1.5, y = 2}", Proto10400113{.pixel_x = 1.5f, .pixel_y = 2}},
      {"sTurnCard", "5", Proto10400910{.index = 5}},
      {"sFubenZhenFa", "5.0", Proto10400908{.puppet = 5}},
      {"sFubenBuyUse", "5", Proto10400917{.relive_mode = 5}},
      {"sFubenReveiveInfo", "5", Proto10400916{.relive_mode = 5}},
      {"sDramaFubenStep", "5", Proto10400906{.novice_step = 5}},
      {"sDramaFubenStepAttack", "5", Proto10400921{}},
      {"sSendMaterial", "{sort = 5}", Proto10401402{.sort = 5}},
      {"sFubenZhanyao", "5", Proto10400909{.piece = 5}},
      {"sZhayaoAwardInfo", "5", Proto10400933{.piece = 5}},
      {"sGetZhanyaoAward", "{5, 6}", Proto10400934{.piece = 5, .award_star = 6}},
      {"sFubenLeftTimes", "5", Proto10400914{.script_sort = 5}},
      {"sFubenAddTimes", "{id = 5, num = 2, gold = '5000000000'}",
       Proto10400919{.script_sort = 5, .inc_times = 2, .cur_gold = INT32_MAX}},
      {"sBuyFubenTime", "2.5", Proto10400920{.inc_times = 2}},
      {"sBuyFubenStrength", "'5'", Proto10100162{.one_mount = 5}},
      {"sFubenMopup", "5", Proto11401202{.script_sort = 5}},
      {"sFubenTime", "5", Proto10400912{.script_sort = 5}},
      {"sFubenTeamInfo", "5", Proto10100401{.fb_id = 5}},
      {"sFubenResponseTeam", "5", Proto10100410{.oper_type = 5}},
      {"sFubenRecruit", "'5000000000'", Proto10100417{.role_id = large}},
      {"sFubenRecruit", "1e15", Proto10100417{.role_id = 1'000'000'000'000'000}},
      {"sRecruitNewbie", "1", Proto10100416{.is_introduction = 1}},
      {"sFubenPrepare", "'True'", Proto10100409{.ready_state = 1}},
      {"sFubenSwitch", "5", Proto10100413{.fb_id = 5}},

      {"sRankHegemont", "5", Proto10400316{.war_index = 5}},
      {"sHegemontAllRank", "5", Proto10400318{.page_index = 5}},

      {"sFactionAccept", "nil", Proto10100632{.accept_force = 1000}},
      {"sJoinFightFactionQuan", "nil", Proto10400302{}},
      {"sUseTreasureMapGood", "5", Proto11400113{.index = 5}},
      {"sFinishTreasureMap", "nil", Proto11400114{.index = 5}},
      {"sSelectedTreasure", "nil", Proto10400305{.index = 5, .scene_id = 10300, .coord_x = 12, .coord_y = 34}},
      {"sOpenFactionProtect", "5", Proto10100642{.open_mode = 5}},
      {"sEnterOtherFaction", "5000000000", Proto10400324{.league_id = large}},

      {"sGiveFlower", "{'5000000000', 6, 7}", Proto10101406{.item_id = 6, .receiver_id = large, .item_num = 7}},
      {"sRequestMarryType", "5", Proto10101402{.type = 5}},
      {"sResponseMarry", "'1'", Proto10101408{.reply = 1}},
      {"sWishInfo", "5000000000", Proto10101411{.wedding_id = large}},
      {"sEditWish", "{id = 5, wish = 'luck'}", Proto10101412{.wedding_id = 5, .wishes = "luck"}},

      {"sSworn", "false", Proto10101701{.will = 1}},
      {"sChangeOath", "'ever'", Proto10101703{.new_promise = "ever"}},
      {"sGiveWine", "{id = '5000000000', count = 3}", Proto11402303{.role_id = large, .amount = 3}},
      {"sDrawSwornMissionAward", "5", Proto10101708{.index = 5}},
  });
  EXPECT_EQ(the<FuBenUtil>().fuBenId, 9);

  for (auto table : {FuBenProxy::requests(), HegemontProxy::requests(), FactionProxy::requests(),
                     MarryProxy::requests(), SwornProxy::requests()}) {
    for (const Request& request : table) EXPECT_TRUE(asked.contains(request.name)) << request.name;
  }
}

TEST_F(FeatureRequests, ABodyOfTheWrongKindSendsNothing) {
  enter();
  check({{"sTurnCard", "'five'", {}},
         {"sTurnCard", "nil", {}},
         {"sTurnCard", "5000000000", {}},
         {"sFubenZhenFa", "'5'", {}},
         {"sFubenZhenFa", "5.5", {}},
         {"sFubenZhenFa", "0/0", {}},
         {"sExchallengeFuben", "'7,2'", {}},
         {"sFubenInto", "8", {}},
         {"sFubenPrepare", "'yes'", {}},
         {"sPlayerSlide", "true", {}},
         {"sPlayerSlide", "{x = 0/0, y = 1}", {}},
         {"sGiveWine", "{count = 3}", {}},
         {"sSworn", "'true'", {}},
         {"sChangeOath", "5", {}},
         {"sFubenSwitch", "5", {}}});  // the player leads no team
}

}  // namespace
}  // namespace client
