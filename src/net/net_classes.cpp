#include "net/net_classes.h"

#include "core/scripts/lua_binder.h"
#include "engine/classes/classes.h"
#include "net/lua_messages.h"
#include "net/network_manager.h"

namespace client {

void addNetClasses() {
  the<Classes>().add<NetworkManager>();
  the<LuaBinder>().addModules = &addMessages;
}

}  // namespace client
