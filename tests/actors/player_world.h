#pragma once
#include "actors/own/role_player.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "records/items/tool_util.h"
#include "records/role/setting_data.h"
#include "records/things/an_const.h"
#include "records/things/role_data.h"
#include "tests/small_world.h"
#include "world/registry/thing_util.h"

namespace client {

// The small world with all that a player can wear and ride. Other players are shown.
class PlayerWorld : public SmallWorld {
 public:
  static void addWardrobe(std::map<std::string, std::string>& content) {
    content[table("common")] = R"({"speedLimit": 1.3, "mount_path": "saddle", "jumpfx_hang_path": ["root/hand", "root"],
      "wing_path": "root", "piFeng_path": "root", "xianqi_path": "root",
      "weapon_hand_path": ["root/hand", "root/hand", "root/hand", "root/name"],
      "weapon_back_path": ["root", "root", "root", "skin"]})";
    content[table("item")] = R"({"sword": {"srcCid": "sword", "effects": {"path": "glow", "open": [2, 5]}},
                                 "robe": {"srcCid": "30001"}})";
    content[table("wing")] = R"({"1": {"srcId": "wings",
      "effectAndPoint": {"10": [["dust", "tip"]], "2": [["shine", "tip"], "feather"]}}})";
    content[table("cloak_model")] = R"({"1": {"model": "cloak", "effectPath": [["tip", "hem"]]},
      "2": {"model": "cloak", "piFengPos": [[[1, 2, 3], [4, 5, 6]]]}})";
    content[table("masterpiece")] = R"({"3": {"srcId": "lamp"}})";
    content[table("spoor")] = R"({"1": {"effectName": "steps"}})";
    content[table("mountEvolution")] = R"({"mount": {"mountShapeID": ["600", "601"], "mountShapeLvl": [1, 28]},
      "600": {"titleHigh": 0.5, "mountPoint1": [{"0": "tip", "1": "one"}], "mountPoint3": [{"0": ["tip", "saddle"], "1": "three"}]},
      "601": {"mountPoint": [{"0": "tip", "1": "one"}]}, "602": {}})";

    const std::string gear = R"({"components": [{"class": "Animator", "clips": {
        "0": {"state": "wait", "length": 1, "loop": true}, "1": {"state": "walk", "length": 1, "loop": true}}}],
      "children": [{"name": "tip"}, {"name": "feather", "active": false}, {"name": "saddle", "position": [0, 1, 0]}]})";
    for (const char* path :
         {"Role/sword", "Monster/wings", "Monster/cloak", "Monster/lamp", "Monster/600", "Monster/601"}) {
      content[model(path)] = gear;
    }
    content[model("Role/30001")] = content[model("Monster/602")] = body();
    for (const char* path : {"glow", "wing/shine", "wing/dust", "PF/cloak/hem", "xianqi/xq_03", "zuji/steps",
                             "zuji/steps0", "zuoqi/600/one", "zuoqi/600/three", "zuoqi/601/one", "fight/suduxian1",
                             "fight/jump_trail1", "sceneFX/jump", "sceneFX/shuishangpiao"}) {
      content[effect(path)] = R"({"children": [{"name": "low"}, {"name": "high"}]})";
    }
  }

 protected:
  static constexpr int64_t guestId = 7;
  static constexpr glm::vec2 nearby = start + glm::vec2(1, 0);
  static constexpr int horse = 600;

  PlayerWorld() {
    the<SettingData>().playerLimitNum = 10;
    addWardrobe(content);
  }

  // In view, with all that its record names.
  template <class Dress>
  static UserPlayer& addGuest(Dress dress, int64_t id = guestId) {
    const auto data = userData(id, nearby);
    dress(*data);
    UserPlayer& guest = the<ThingUtil>().addUser(data);
    guest.UpdateInView();
    finishLoads();
    return guest;
  }
  static UserPlayer& addGuest() {
    return addGuest([](UsData&) {});
  }
  static void arm(UsData& data) { data.AddEquipData(ToolUtil::PART_WEAPON, "sword", false); }
  static void saddle(UsData& data) { data.SetMountData(horse, 0); }
};

}  // namespace client
