#include "combat/combat_classes.h"

#include "combat/skills/skill_data_center.h"
#include "engine/classes/classes.h"

namespace client {

void addCombatClasses() {
  auto& classes = the<Classes>();
  classes.add<SkillListVO, SkillDataCenter>();
}

}  // namespace client
