#pragma once
#include <array>
#include <string_view>

namespace client {

struct SkillConst {
  static constexpr std::array<int, 4> BASIC_SKILL{-1001, 411109001, 412209001, 411309001};  // by career

  // Where an effect is placed.
  static constexpr int TARGET = 1;
  static constexpr int HIT = 16;
  static constexpr int ARROW = 32;

  static constexpr int USE_TYPE_0 = 0;
  static constexpr int USE_TYPE_1 = 1;

  // Shapes of areas.
  static constexpr int AT_TARGET_CIRCULAR = 1;
  static constexpr int AT_SELF_CIRCULAR = 2;
  static constexpr int AT_FAN = 3;
  static constexpr int AT_RECTANGLE = 4;
  static constexpr int AT_TARGET_RECT = 13;

  static constexpr auto DYHH = "411011001";  // a ground effect that turns with its owner

  static bool isBasicMonsterSkill(int skillId) { return skillId >= 409000001 && skillId <= 409000003; }
  static bool isSkillSpec(std::string_view skillId) {
    return skillId == "417010104" || skillId == "417010105" || skillId == "417010106";
  }
};

// What a change of a fighter's values is about.
struct FightConst {
  static constexpr int HP = 1;
  static constexpr int MP = 2;
  static constexpr int EXP = 3;
  static constexpr int FIGHT_STATE = 4;
  static constexpr int BASE_ATTACK_DIS = 5;
  static constexpr int SPEED = 6;
  static constexpr int PK_STATE = 7;
};

}  // namespace client
