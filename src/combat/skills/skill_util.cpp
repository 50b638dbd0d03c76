/*
 * Looks up a skill's type text in its row of SkillConfig.
 */
#include "combat/skills/skill_util.h"

#include "combat/skills/skill_config.h"
#include "engine/objects/services.h"

namespace client {

std::string SkillUtil::getType(int id) { return the<SkillConfig>().row(id)->type; }

}  // namespace client
