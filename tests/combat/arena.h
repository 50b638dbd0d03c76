#pragma once
#include "actors/own/role_player.h"
#include "combat/fights/fight_control.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/stage/animator.h"
#include "messages/core/combat.h"
#include "records/fights/attack_vo.h"
#include "records/role/setting_data.h"
#include "records/things/an_const.h"
#include "records/things/player_data.h"
#include "tests/small_world.h"
#include "world/registry/thing_util.h"

namespace client {

// The small world with skills, and scripts that select objects and allow attacks on all living monsters.
class Arena : public SmallWorld {
 protected:
  static constexpr int baseSkill = 411109001;  // reaches 2 units, and lasts 0.8 s
  static constexpr int bolt = 411100002;       // needs a target within 3 units
  static constexpr int storm = 411110003;      // hits all within 2.5 units of its target
  static constexpr int bite = 409000001;       // of monsters
  static constexpr glm::vec2 near = start + glm::vec2(1, 0);
  static constexpr int toHit = 11, toEnd = 19;  // ticks from the beginning of an action

  // Before `enter`: more rows, each with a comma in front.
  void setSkills(const std::string& ofPlayers, const std::string& ofMonsters = {}) {
    content[table("player_skill")] = R"({
      "411109001": {"distance": 2, "actionState": 2, "last_time": [0.8, 0.8, 0.8, 0.8], "need_target": "1"},
      "411100002": {"distance": 3, "actionState": 2, "need_target": "1"},
      "411110003": {"distance": 3, "actionState": 2, "aoeType": 1, "detail": [{"use_cond": {"radius": 2.5}}]})" +
                                     ofPlayers + "}";
    content[table("monster_skill")] = R"({"409000001": {})" + ofMonsters + "}";
  }

  Arena() {
    setSkills({});
    the<SettingData>().playerLimitNum = 10;
  }
  void TearDown() override { EXPECT_EQ(the<Log>().failures, 0u) << the<Log>().lines().back().text; }

  void enter(const std::string& script = {}) {
    SmallWorld::enter(R"(
      GlobalVar, FightControl = Quellin.GlobalVar, {}
      function FightControl.CanAttack(it) return it.data.kind == 2 and not it.isDead end
      function ModelSelection.SelectModel(it, selected)
        local before = ThingUtil.getThingById(GlobalVar.selectedId)
        if before then before._selected = false end
        it._selected = selected
        GlobalVar.selectedId = selected and it.data.roleId or 0
      end
    )" + script);
  }

  static FightControl& fight() { return *the<GlobalVar>().fight; }
  static std::string_view clip(const AnimalPlayer& animal) { return animal.model()->get<Animator>()->state(); }
  static void pass(double seconds) { passFrames(int(std::round(seconds * 100)), 0.01); }

  // ---- what the server says

  static Proto80400201 attackNotice(int64_t fighter, int skill, const std::vector<int64_t>& targets, int step = 1) {
    Proto80400201 notice{.fighter_id = fighter, .skill_id = skill, .skill_step = step};
    for (int64_t id : targets) notice.target_list.push_back({id});
    return notice;
  }
  void cast(int64_t fighter, int skill, const std::vector<int64_t>& targets, int step = 1) {
    push(attackNotice(fighter, skill, targets, step));
  }
  void update(int64_t fighter, const ProtoFightInfo& info) { push(Proto80400202{fighter, info}); }
  void setHp(int64_t fighter, int hp, int tip = 1) {
    update(fighter, {.type = 1, .value = 10, .attackor_id = ownId, .skill_id = bolt, .tips1 = hp, .tips2 = tip});
  }
  void hit(int64_t target) { push(Proto80400220{.fighter_id = ownId, .skill_id = bolt, .target_list = {{target}}}); }
};

}  // namespace client
