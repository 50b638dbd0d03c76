#include "combat/combat_classes.h"

#include "combat/auto_battle/hook_control.h"
#include "combat/auto_battle/hook_util.h"
#include "combat/fights/attack_lock.h"
#include "combat/fights/fight_control.h"
#include "combat/skills/skill_data_center.h"
#include "core/global_var.h"
#include "core/scripts/lua_util.h"
#include "engine/classes/classes.h"

namespace client {
namespace {

// For the scripts' skill buttons.
void UseSkill(int skillID, int skillIdx) {
  const auto& global = the<GlobalVar>();
  if (the<AttackLock>().holds() || !global.player || global.player->isDead || !global.fight) return;
  global.fight->useSkill(skillID, skillIdx);
}

void describeSkillService(Class<LuaUtil> c) { c.classMethod<&UseSkill>("UseSkill"); }
void describeFight(Class<GlobalVar> c) { c.field<&GlobalVar::fight>("fight"); }

}  // namespace

void addCombatClasses() {
  auto& classes = the<Classes>();
  classes.add<SkillListVO, SkillDataCenter, HookControl, HookUtil>();
  classes.extend<LuaUtil, &describeSkillService>();
  classes.extend<GlobalVar, &describeFight>();
}

}  // namespace client
