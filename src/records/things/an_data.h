#pragma once
#include "records/things/thing_data.h"

namespace client {

class AttackVO;

// A living object: monster, NPC, player, pet or companion.
class AnData : public ThingData {
 public:
  std::shared_ptr<AttackVO> attacking;  // the attack that is being played
  int lvl = 0;
  double hp = 1;
  int mp = 0;
  double maxHp = 0;  // 0: it can't be killed
  int maxMp = 0;
  int attack = 0, attack_lower = 0, attack_upper = 0;
  int defence = 0, defence_lower = 0, defence_upper = 0;
  int hit = 0, dodge = 0, crit = 0, toughness = 0;
  int64_t exp = 0;
  int lucky = 0, slaughter = 0;
  int crit_addit = 0, crit_derate = 0, crit_damage = 0, armor_piercing = 0;
  int immortal_attack = 0, immortal_defence = 0, skill_damage = 0, skill_reduction = 0;
  int monsterType = 0;
  int flying = 0;                       // not 0: moves without the walk action
  int fighting = 0, totalFighting = 0;  // combat power
  double spd = 0;                       // the server's speed / 100
  int64_t bornTime = 0, deadTime = 0;   // the server's seconds
  bool IsUI = false;                    // shown inside a window
  bool isInProtect = false;             // can't be attacked
  int colorId = 0;                      // of its name
  int killValue = 0;
  bool repelled = true;  // can be knocked back
  bool hurt = true;      // reacts to hits
  bool sky_hit = true;   // can be hit into the air
  bool hideName = false;
  int deadType = 3;
  int deadSoundType = 0;
  double damage = 0, reduction = 0;
  int camp_id = 0;

  bool isLifeless() const { return hp <= 0 && maxHp > 0; }
};
void describe(Class<AnData> c);

class NpcData : public AnData {
 public:
  bool use_rota = true;
  int isHide = 0;
};

class PetData : public AnData {
 public:
  PetData();
  std::string modelPath() override;  // an appearance that the scripts don't know becomes 1

  int64_t ownerId = 0;
  int appearanceId = 0;
  int ability = 0, growth_lvl = 0;
};

// A companion.
class BeautyData : public AnData {
 public:
  BeautyData() { kind = AnKind::BEAUTY; }
  std::string nickname() const override;

  int64_t ownerId = 0;
};

}  // namespace client
