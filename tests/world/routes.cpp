#include "engine/log.h"
#include "paths/map_data.h"
#include "records/role/auto_route_vo.h"
#include "records/things/player_data.h"
#include "tests/small_world.h"
#include "world/scenes/world_map_util.h"

using namespace client;

namespace {

class Routes : public SmallWorld {
 protected:
  // 10100 ⇄ 3 ⇄ 4 → 5; 2 is a dead end.
  Routes() {
    content[table("scene")] = R"({
      "10100": {"exits": [{"id": 2, "posX": 1, "posY": 1}, {"id": 3, "posX": 25, "posY": 21}, {"id": 3, "posX": 9, "posY": 9}],
                "npc": {"7": {"posX": 10, "posY": 10, "dir": 90}}},
      "3": {"exits": [{"id": 10100, "posX": 3, "posY": 0}, {"id": 4, "posX": 3, "posY": 4}]},
      "4": {"exits": [{"id": 5, "posX": 4, "posY": 5}, {"id": 3, "posX": 4, "posY": 3}]},
      "40103": {"relive": {"posX": "6", "posY": 7}}})";
    content[table("robot")] = R"({"7": {}})";
    content["Mpt/2.mpt"] = "damaged";
    enter(R"(Map = {} setmetatable(Map, {__index = function(_, name) return Quellin.WorldMapUtil[name] end})
             function place(scene, x, y)
               local vo = Quellin.BaseVo.New()
               vo.sceneId, vo.posX, vo.posY = scene, x, y
               return vo
             end
             function told(vo) return vo and ("%d %.1f %.1f"):format(vo.sceneId, vo.posX, vo.posY) or "none" end)");
  }
  static std::string ask(const std::string& place) { return lua("return told(" + place + ")").as<std::string>(); }
  WorldMapUtil& routes = the<WorldMapUtil>();
};

TEST_F(Routes, FindTheirPlaces) {
  routes.endVo->sceneId = 4;
  routes.endPoint = std::make_shared<AutoRouteVO>();
  const std::pair<const char*, const char*> cases[] = {
      {"Map.findMapPath(10100, 3)", "3 25.0 21.0"},
      {"Map.findMapPath(10100, 5)", "3 25.0 21.0"},
      {"Map.findMapPath(4, 2)", "3 4.0 3.0"},
      {"Map.findMapPath(10100, 6)", "none"},
      {"Map.getSpecialExitPoint(4)", "4 4.0 3.0"},
      {"Map.getSpecialExitPoint(3)", "3 3.0 0.0"},
      {"Map.getSpecialExitPoint(6)", "6 0.0 0.0"},
      {"Map.randomPoint(place(10100, 10, 10))", "10100 10.0 10.8"},
      {"Map.randomPoint(place(10100, 10, 11))", "10100 10.0 11.0"},
  };
  for (const auto& [call, place] : cases) EXPECT_EQ(ask(call), place) << call;
}

TEST_F(Routes, AskForATransfer) {
  lua(R"(listen("sTransferToSpecialPosition") listen("closeMiniMap")
         function GDispatchNotifyToLua(name, vo) note(told(vo)) end
         for _, vo in ipairs({place(5, 1, 2), place(40113, 1, 2), false}) do
           Quellin.WorldMapUtil.endVo = vo or nil
           Map.transferPlayer()
         end)");
  EXPECT_EQ(notes(), "5 1.0 2.0;none;40103 6.0 7.0;none;");
  EXPECT_EQ(std::tuple(routes.endPoint->sceneId, routes.endPoint->absolute.y, routes.endPoint->action),
            std::tuple(40113, 2, 8));
}

TEST_F(Routes, KeepTheMapWhenAnotherCannotBeRead) {
  EXPECT_FALSE(lua("return Map.LoadMpt(2, -1) or Map.LoadMpt(10100, 1)").as<bool>());
  EXPECT_TRUE(the<Log>().has("加载mpt文件失败：Mpt/10100_1"));
  EXPECT_EQ(the<MapData>().mapId, sceneId);
  EXPECT_TRUE(the<MapData>().isWalk(start));
  EXPECT_EQ(holders("Mpt/2", ResourceType::WeakAsset), 0);
}

}  // namespace
