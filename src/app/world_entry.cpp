#include "app/world_entry.h"

#include <utility>

#include "app/phone/sdk_interface.h"
#include "core/application/game_manager.h"
#include "core/environment/platform_utility.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "engine/log.h"
#include "net/msg_util.h"
#include "net/network_manager.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"

namespace client {

void WorldEntry::EnterScene() {
  guarded("Entering the game world", [this] {
    SDKInterface::Instance().ServerLogin();
    removeAllSound();
    if (!PlatformUtility::IsWindows()) the<UpdateResourceBackground>().continueToUpdate();
    AppFacade::Instance().SendNotification(NotiConst::INIT_PROXY);
    entering.initWorld();
    entering.initStyle();
    entering.initMainWin();
    NetworkManager::Instance().startHeartbeat();  // it ended with the last stay's timers
    GameManager::Instance().CallFunction("Game.OnStart", {});
  });
}

// What fails must not keep the rest of a dead world alive.
void WorldEntry::ExitScene() {
  const std::pair<const char*, Callback<void()>> steps[]{
      {"the world", leaving.destroyWorld},
      {"the windows", leaving.closeWindows},
      {"the clock", [] { the<TimeManager>().dispose(); }},
      {"the sounds", removeAllSound},
      {"the timers", [] { the<FrameTimerManager>().clear(); }},
      {"the message handlers", [] { the<MsgUtil>().removeAllEventListener(); }},
      {"the list of windows", leaving.forgetWindows},
      {"the commands", [] { AppFacade::Instance().reset(); }},
      {"the things", leaving.clearThings},
      {"the dungeon", leaving.clearDungeon},
      {"the pop-ups", leaving.resetPopups},
      {"the functions", leaving.closeFunctions},
      {"the scene", leaving.destroyScene},
      {"the assets", [] { ResourceManager::Instance().UnloadUnusedAssets(); }},
      {"the scripts", [] { GameManager::Instance().CallFunction("Game.OnDestroy", {}); }},
  };
  for (auto& [what, end] : steps) guarded(fmt::format("Leaving the game world, {}", what), [&] { end(); });
}

}  // namespace client
