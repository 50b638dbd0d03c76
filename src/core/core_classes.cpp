/*
 * Lists the core's classes for the shared Classes registry, grouped roughly by area: application,
 * environment, script components, then tables and texts. Monoo is not among them, as C++ code
 * reaches it through its own Instance.
 */
#include "core/core_classes.h"

#include "core/application/game_manager.h"
#include "core/application/key_borad.h"
#include "core/environment/platform_utility.h"
#include "core/environment/resource_common.h"
#include "core/environment/resource_type.h"
#include "core/environment/runtime_environment.h"
#include "core/global_var.h"
#include "core/scripts/behaviour_delegate.h"
#include "core/scripts/lua_looper.h"
#include "core/scripts/lua_util.h"
#include "core/scripts/ui_ref_root.h"
#include "core/scripts/win_param.h"
#include "core/tables/config_manager.h"
#include "core/tables/tool_icon_util.h"
#include "core/texts/filter_text.h"
#include "core/util.h"
#include "engine/classes/classes.h"

namespace client {

void addCoreClasses() {
  auto& classes = the<Classes>();
  // One call takes several types, so a new class needs its header above and its name in one of
  // these lists.
  classes.add<GameManager, GlobalVar, Util>();
  classes.add<ResourceCommon, ResourceType, RuntimeEnvironment, PlatformUtility>();
  classes.add<BehaviourDelegate, KeyBorad, LuaLooper, LuaUtil, UIRefRoot, WinParam>();
  classes.add<ConfigManager, ToolIconUtil, FilterText>();
}

}  // namespace client
