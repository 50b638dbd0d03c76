#include "app/commands.h"

#include "app/world_entry.h"
#include "core/application/game_manager.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "net/network_manager.h"
#include "resources/resource_manager.h"
#include "resources/updates/version_util.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/skin/style.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/menu_open_command.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup_util.h"

namespace client {
namespace {

struct StartUpCommand {
  void Execute(const Notification&) {
    ResourceManager::Instance();
    NetworkManager::Instance();
    GameManager::Instance().Init();
  }
};

void joinWindows(WorldEntry& entry) {
  entry.entering.initStyle = [] { the<Style>().init(); };
  entry.entering.initMainWin = [] { the<MainWinUtil>().Init(); };
  entry.leaving.closeWindows = [] { the<PopupUtil>().closeAllWin("", false); };
  entry.leaving.forgetWindows = [] { the<ModuleConfig>().reset(); };
  entry.leaving.resetPopups = [] { the<PopupUtil>().reset(); };
  entry.leaving.closeFunctions = [] { the<MainWinUtil>().functionOpenDic.clear(); };
}

}  // namespace

void listCommands() {
  the<AppFacade>().registerCommands = [](AppFacade& facade) {
    facade.RegisterCommand<StartUpCommand>(NotiConst::START_UP);
    facade.RegisterCommand<MenuOpenCommand>(NotiConst::MENU_OPEN);
  };
  joinWindows(the<WorldEntry>());
  the<VersionUtil>().LoadCommonRes = [] { the<MyUISettings>().LoadCommonRes(); };
}

}  // namespace client
