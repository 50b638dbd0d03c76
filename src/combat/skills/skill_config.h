#pragma once
#include <array>
#include <memory>
#include <unordered_map>

#include "combat/skills/skill_row.h"

namespace client {

enum class SkillTable { player, monster, pet, beauty };

// The tables of skills, and the levels at which slots open: the<SkillConfig>().
class SkillConfig {
 public:
  // The tables of the players' and the monsters' skills: maps, or null.
  static Json getConfig();
  static Json getMonsterConfig();
  static bool has(SkillTable table);

  // Never null: an unknown skill has an empty row that doesn't `exist`.
  std::shared_ptr<const SkillRow> row(int skillId, SkillTable table = SkillTable::player);
  static int petSkillEffect(std::string_view petCid);  // replaces the cast effect of that pet's skills, unless 0

  void initSkillLock();
  bool isOpenSkillSlot(int index, int level) const { return isSlot(index) && level >= skillLock[size_t(index)]; }
  int openSkillLevel(int index) const { return isSlot(index) ? skillLock[size_t(index)] : 0; }

  static constexpr std::array defaultLevels{0, 5, 15, 25, 32};
  std::array<int, 5> skillLock = defaultLevels;  // slot 0 has the base attack

 private:
  bool isSlot(int index) const { return index >= 0 && index < int(skillLock.size()); }

  std::array<std::unordered_map<int, std::shared_ptr<const SkillRow>>, 4> rows_;  // by table and id
  int64_t tablesState_ = 0;  // when `rows_` were worked out of them
};

}  // namespace client
