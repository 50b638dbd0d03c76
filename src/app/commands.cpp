#include "app/commands.h"

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "resources/updates/version_util.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/windows/menu_open_command.h"

namespace client {

void listCommands() {
  the<AppFacade>().registerCommands = [](AppFacade& facade) {
    facade.RegisterCommand<MenuOpenCommand>(NotiConst::MENU_OPEN);
  };
  the<VersionUtil>().LoadCommonRes = [] { the<MyUISettings>().LoadCommonRes(); };
}

}  // namespace client
