#include <gtest/gtest.h>

#include "messages/core/logic.h"
#include "records/role/auto_route_vo.h"
#include "records/role/marry_util.h"
#include "records/role/mount_evolution_config.h"
#include "tests/scripted.h"

using namespace client;

namespace {

TEST(SceneKinds, FollowTheOwnRole) {
  Scripted lua;
  lua.run(R"(function kinds()
               local found = ""
               for _, kind in ipairs({"OneWaySending", "NormalScene", "PeakEliminate", "PeakPromot", "Hunter",
                                      "InFactionExpress"}) do
                 if Quellin.FuBenUtil["is" .. kind]() then found = found .. kind end
               end
               return found
             end)");
  EXPECT_EQ(lua.tell("kinds(), Quellin.FuBenUtil.isZhuXianFuBen(20700)"), " false");
  lua.run("role = RoleData.New(); PlayerData.getInstance().data = role");
  const std::pair<int, std::string> cases[] = {
      {9999, ""},  {19999, "NormalScene"},   {20699, ""},       {20899, "OneWaySending"},    {30201, "OneWaySending"},
      {30503, ""}, {70199, "PeakEliminate"}, {40008, "Hunter"}, {30401, "InFactionExpress"}, {70200, "PeakPromot"},
      {70300, ""}};
  for (auto& [scene, kinds] : cases) {
    lua.run("role.sceneId = " + std::to_string(scene));
    EXPECT_EQ(lua.tell("kinds()"), kinds) << scene;
  }
}

TEST(Money, IsCountedByCurrency) {
  Scripted lua;
  lua.run("purse = MoneyData.New(); purse.bind_coppper, purse.copper, purse.bind_gold, purse.gold = 7, 5, 2, 1 << 40");
  const std::pair<int, int64_t> cases[] = {{-1, 0}, {0, 7}, {1, 5}, {2, 2}, {3, 1LL << 40}, {4, 12}, {5, 0}};
  for (auto [type, amount] : cases)
    EXPECT_EQ(lua.run("return purse:getMoneyNum(" + std::to_string(type) + ")"), amount);
}

TEST(Routes, AreClonedWithoutTheirCall) {
  Scripted lua;
  auto route = lua.run(R"(route = AutoRouteVO.New()
                          route.absolute, route.onReachCall = {x = 1, y = 2}, function() reached = true end
                          return route)")
                   .share<AutoRouteVO>();
  route->onReachCall();
  EXPECT_EQ(lua.tell("reached, route:Clone().onReachCall, route:Clone().absolute.y"), "true nil 2.0");
}

TEST(Weddings, ShowTheOwnHusbandBeforeOthers) {
  Scripted lua;
  EXPECT_EQ(lua.tell("MarryUtil.getHubandSrc()"), "");
  the<MarryUtil>().setOthersData({.partner_career_1 = 3});
  EXPECT_EQ(lua.tell("MarryUtil.getHubandSrc(), MarryUtil.othersData.partner_career_1"), "xianlv3 3");
  lua.run("MarryUtil.selfData = {partner_career_1 = 2}");
  EXPECT_EQ(the<MarryUtil>().getHubandSrc(), "xianlv2");
}

TEST(Chat, KnowsItsFaces) {
  Scripted lua;
  const std::string pattern = lua.tell("chatMsgData.getRegExp()");
  EXPECT_TRUE(pattern.starts_with("(/00|/01|") && pattern.ends_with("|vip109|vip110)")) << pattern;
  EXPECT_NE(pattern.find("|/37|vip100|"), pattern.npos);
}

TEST(PetTables, FollowAnUpdate) {
  Scripted lua({{"petSkill", R"({"skillColor": ["[a]", "[b]"], "5": {"name": "Bite", "skillQuality": 2}})"},
                {"mountEvolution", R"({"illusionMount": [61]})"}});
  EXPECT_EQ(MountEvolutionConfig::getSkillNameByID("5"), "[b]Bite[-]");
  EXPECT_TRUE(MountEvolutionConfig::isIllusionMount("61"));
  lua.restart({{"mountEvolution", "[]"}});
  EXPECT_TRUE(MountEvolutionConfig::getSkillConfig().isNull() && MountEvolutionConfig::getConfig().isNull());
}

}  // namespace
