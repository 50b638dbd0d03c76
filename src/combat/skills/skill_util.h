#pragma once
#include <algorithm>
#include <string>
#include <string_view>

#include "records/fights/skill_const.h"

namespace client {

// What the digits of a skill's id and type say.
struct SkillUtil {
  static bool isBase(int cid) { return std::ranges::count(SkillConst::BASIC_SKILL, cid) > 0; }
  static bool isPassive(int cid) { return cid / 10'000'000 % 10 == 2; }
  static bool isMonsterBaseSkill(int cid) { return SkillConst::isBasicMonsterSkill(cid); }
  static bool isMulit(int cid) { return cid / 10'000 % 10 == 1; }  // has several targets

  static std::string getType(int id);
  static bool aSelf(std::string_view type) { return type.size() > 2 && type[2] == '1'; }  // cast on the caster
  static bool aGain(std::string_view type) { return aSelf(type); }
};

}  // namespace client
