#pragma once
#include <fmt/format.h>

#include "actors/own/role_player.h"
#include "messages/core/movement.h"
#include "records/things/role_data.h"
#include "tests/small_world.h"

namespace client {

// The small world, with scripts that note the own player's arrivals and let it attack monsters.
class OwnWorld : public SmallWorld {
 protected:
  void enter(const std::string& script = {}) {
    SmallWorld::enter(R"(
      RolePlayer, GlobalVar = Quellin.RolePlayer, Quellin.GlobalVar
      function PlayerModel.OnReachTarget(player, moveType, target) note("reached", moveType) end
      FightControl = {CanAttack = function(thing) return thing.data.kind == 2 end}
    )" + script);
    notes();
  }

  static glm::vec2 at(float x, float z = 0) { return start + glm::vec2(x, z); }
  static Ref<ThingPlayer> thing(ThingPlayer& target) { return &target; }
  static void putAt(glm::vec2 point) { player().setTitlePoint(point.x, point.y, true); }
  static void walkOut() {
    for (int tick = 0; tick < 600 && (player().isMove() || player().isJumping()); ++tick) ticks(1);
    ASSERT_FALSE(player().isMove() || player().isJumping());
  }
  static void walk(RolePlayer::Target target, int moveType = RolePlayer::SCENE) {
    player().moveToObject(std::move(target), moveType);
    walkOut();
  }

  // The walk reports since the last call, by how far to the right of `start` their points are: "1 2 3|4 5|".
  std::string reports() {
    std::string text;
    for (const auto& report : requests<Proto10400109>()) {
      for (const auto& point : report.step_list) text += fmt::format("{:.2g} ", point.pixel_x - start.x);
      text.back() = '|';
    }
    return text;
  }
};

}  // namespace client
