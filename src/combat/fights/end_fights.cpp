#include "combat/fights/end_fights.h"

#include "combat/auto_battle/hook_control.h"
#include "combat/auto_battle/tab_thing.h"
#include "combat/fights/attack_lock.h"
#include "combat/fights/last_fight_util.h"
#include "combat/skills/fight_config.h"
#include "core/application/monoo.h"
#include "core/global_var.h"
#include "world/hud/boss_skill_bar.h"

namespace client {

void endFights() {
  the<GlobalVar>().fight = nullptr;
  the<AttackLock>().release();
  the<FightConfig>() = {};
  the<HookControl>().endWorld();
  the<TabThing>() = {};
  the<LastFightUtil>().isRunning = false;
  Monoo::Instance().endSlowMotion();
  if (BossSkillBar* bar = BossSkillBar::instance()) bar->stop();
}

}  // namespace client
