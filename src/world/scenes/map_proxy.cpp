#include "world/scenes/map_proxy.h"

#include "core/hub/app_facade.h"
#include "net/network_manager.h"

namespace client {

void MapProxy::sceneChanged() {
  constexpr int sceneLoaded = 10400108;
  sendRequest(BaseCmd(sceneLoaded));
}

void SceneEnterCommand::Execute(const Notification&) {
  if (auto* proxy = AppFacade::Instance().RetrieveProxy<MapProxy>()) proxy->sceneChanged();
}

}  // namespace client
