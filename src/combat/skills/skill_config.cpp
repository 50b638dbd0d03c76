#include "combat/skills/skill_config.h"

#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "engine/objects/services.h"
#include "engine/values/json_value.h"
#include "records/role/mount_evolution_config.h"

namespace client {
namespace {

Json skillsIn(SkillTable table) {
  switch (table) {
    case SkillTable::player:
      return SkillConfig::getConfig();
    case SkillTable::monster:
      return SkillConfig::getMonsterConfig();
    case SkillTable::pet:
      return MountEvolutionConfig::getSkillConfig();
    case SkillTable::beauty:
      return the<ConfigManager>().table("beautySkill");
  }
  return {};
}

}  // namespace

Json SkillConfig::getConfig() { return the<ConfigManager>().table("player_skill"); }
Json SkillConfig::getMonsterConfig() { return the<ConfigManager>().table("monster_skill"); }
bool SkillConfig::has(SkillTable table) { return skillsIn(table).isMap(); }

std::shared_ptr<const SkillRow> SkillConfig::row(int skillId, SkillTable table) {
  const int64_t current = the<ConfigManager>().generation() + changesOfLive();  // both only grow
  if (std::exchange(tablesState_, current) != current) rows_ = {};

  auto& known = rows_[size_t(table)];
  if (auto found = known.find(skillId); found != known.end()) return found->second;
  const Json cells = entryIn(skillsIn(table), skillId);
  if (!cells.isMap()) return std::make_shared<SkillRow>();
  return known[skillId] = std::make_shared<SkillRow>(skillId, cells);
}

int SkillConfig::petSkillEffect(std::string_view petCid) {
  return intIn(skillsIn(SkillTable::pet)["newPetSkillEffect"][petCid]);
}

void SkillConfig::initSkillLock() {
  const Json levels = getConfig()["skill_lock"];
  skillLock = defaultLevels;
  if (levels.isNull()) return;
  for (size_t slot = 1; slot < skillLock.size(); ++slot) skillLock[slot] = intIn(entryIn(levels, int64_t(slot) - 1));
}

}  // namespace client
