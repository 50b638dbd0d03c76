/*
 * Ties notifications to the code that answers them. listCommands leaves a function with the
 * facade, which registers the commands when it is called; some command types stand here, others
 * come from the features through their own registerIn. The commands here bring up the managers,
 * renew the proxies and end a collect action. The windows and the loader of common resources are
 * handed over at once, without waiting for the facade.
 */
#include "app/commands.h"

#include "actors/own/player_proxy.h"
#include "audio/voice/voice_chat.h"
#include "combat/fights/fight_control.h"
#include "core/application/game_manager.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/hub/module_param.h"
#include "core/hub/noti_const.h"
#include "features/console/debug_window.h"
#include "features/dungeon/fu_ben_proxy.h"
#include "features/guild/faction_proxy.h"
#include "features/league_war/hegemont_proxy.h"
#include "features/marriage/edit_wish_window.h"
#include "features/marriage/marry_proxy.h"
#include "features/sworn/sworn_proxy.h"
#include "net/network_manager.h"
#include "resources/resource_manager.h"
#include "resources/updates/version_util.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/windows/menu_open_command.h"
#include "ui/windows/module_config.h"
#include "world/feed/thing_proxy.h"
#include "world/scenes/map_proxy.h"

namespace client {
namespace {

struct StartUpCommand {
  // Init comes last, when the resource and network managers have already been asked for.
  void Execute(const Notification&) {
    ResourceManager::Instance();
    NetworkManager::Instance();
    GameManager::Instance().Init();
  }
};

// Each proxy takes the place of the one from the last stay. It registers its message handlers when it is made:
// leaving the world removes them.
struct InitProxyCommand {
  // The facade takes ownership of each proxy through the unique_ptr, so no pointer to one is kept
  // here.
  void Execute(const Notification&) {
    AppFacade::Instance().RegisterProxy(std::make_unique<MapProxy>());
    AppFacade::Instance().RegisterProxy(std::make_unique<ThingProxy>());
    AppFacade::Instance().RegisterProxy(std::make_unique<PlayerProxy>());
    AppFacade::Instance().RegisterProxy(std::make_unique<FactionProxy>());
    AppFacade::Instance().RegisterProxy(std::make_unique<FuBenProxy>());
    AppFacade::Instance().RegisterProxy(std::make_unique<HegemontProxy>());
    AppFacade::Instance().RegisterProxy(std::make_unique<MarryProxy>());
    AppFacade::Instance().RegisterProxy(std::make_unique<SwornProxy>());
    // Voice chat isn't registered as a proxy, so it has to be told to listen each time the proxies
    // are renewed.
    VoiceChat::listen();
  }
};

// The scripts close the bar, and may not call back any more.
struct CloseCollectCommand {
  void Execute(const Notification&) {
    // There may be no fight control at this moment; then there is nothing to end.
    if (FightControl* fight = the<GlobalVar>().fight.get()) fight->endCollectAction();
  }
};

}  // namespace

void listCommands() {
  // Only stored here. The function captures nothing and works on the facade it is given, so
  // listCommands needn't ask for AppFacade::Instance().
  the<AppFacade>().registerCommands = [](AppFacade& facade) {
    facade.RegisterCommand<StartUpCommand>(NotiConst::START_UP);
    facade.RegisterCommand<InitProxyCommand>(NotiConst::INIT_PROXY);
    facade.RegisterCommand<MenuOpenCommand>(NotiConst::MENU_OPEN);
    facade.RegisterCommand<SceneEnterCommand>(NotiConst::GAME_EnterMap);
    facade.RegisterCommand<CloseCollectCommand>(NotiConst::MAIN_CloseCollect);
    FactionCommand::registerIn(facade);
    FuBenCommand::registerIn(facade);
    HegemontCommand::registerIn(facade);
    MarryCommand::registerIn(facade);
    SwornCommand::registerIn(facade);
  };
  the<ModuleConfig>().addWindow<DebugWindow>(ModuleParam::TEST);
  the<ModuleConfig>().addWindow<EditWishWindow>(ModuleParam::EDIT_WISH_WINDOW);
  // The settings are looked up when the loader is called, not when it is handed over.
  the<VersionUtil>().LoadCommonRes = [] { the<MyUISettings>().LoadCommonRes(); };
}

}  // namespace client
