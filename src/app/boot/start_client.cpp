#include "app/boot/start_client.h"

#include "app/boot/init_behaviour_script.h"
#include "app/script_classes.h"
#include "core/application/game_manager.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "engine/scenes.h"
#include "net/network_manager.h"
#include "resources/resource_manager.h"

namespace client {
namespace {

struct StartUpCommand {
  void Execute(const Notification&) {
    ResourceManager::Instance();
    NetworkManager::Instance();
    GameManager::Instance().Init();
  }
};

// A feature's commands join when it exists.
void registerCommands(AppFacade& facade) { facade.RegisterCommand<StartUpCommand>(NotiConst::START_UP); }

}  // namespace

void startClient() {
  listScriptClasses();
  the<AppFacade>().registerCommands = Callback<void(AppFacade&)>::to<&registerCommands>();
  the<Scenes>().make("InitScene").add<InitBehaviourScript>();
}

}  // namespace client
