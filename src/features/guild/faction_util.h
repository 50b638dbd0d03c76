#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/objects/object.h"

namespace client {

class ThingPlayer;

// What the guild puts into the scene and asks of the player: the<FactionUtil>().
class FactionUtil : public Object {
 public:
  FactionUtil();

  static constexpr int ATTACK = 0, DEFENSE = 1;
  static constexpr int LEADER_TYPE = 40, ASSISTANT_LEADER_TYPE = 30, CIVILIAN_TYPE = 0;  // `FactionVo::position`
  static constexpr int64_t TREASUREEFFECT_ID = 13234659132;
  static constexpr int introMax = 88;

  // ---- the guild war

  void activity(int activity_type, int activity_state);
  void addFightExits();  // those of the table "factionActivity", unless they are in the scene
  void removeFightExits();
  static void showAlertFight();
  static void showEnterFight();

  // ---- what the guards protect

  void playProtectUpEffect();

  // ---- treasure maps

  static void removeTreasureEffect();
  int treasureMapItemIndex = 0;
  glm::vec2 treasureEndPoint{0};

  // ---- the guild's window

  void rHasFaction() const;  // opens this window, or the one for founding a guild
  glm::vec3 targetPos{0};
  bool isAutoAccept = false;
  int autoAcceptFighting = 0;

 private:
  void hideProtectUpEffect();

  std::vector<int64_t> fightExitsList_;
  Ref<ThingPlayer> protectEffect_;
};

}  // namespace client
