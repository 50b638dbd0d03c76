#include "app/commands.h"

#include "core/application/game_manager.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "net/network_manager.h"
#include "resources/resource_manager.h"
#include "resources/updates/version_util.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/windows/menu_open_command.h"

namespace client {
namespace {

struct StartUpCommand {
  void Execute(const Notification&) {
    ResourceManager::Instance();
    NetworkManager::Instance();
    GameManager::Instance().Init();
  }
};

}  // namespace

void listCommands() {
  the<AppFacade>().registerCommands = [](AppFacade& facade) {
    facade.RegisterCommand<StartUpCommand>(NotiConst::START_UP);
    facade.RegisterCommand<MenuOpenCommand>(NotiConst::MENU_OPEN);
  };
  the<VersionUtil>().LoadCommonRes = [] { the<MyUISettings>().LoadCommonRes(); };
}

}  // namespace client
