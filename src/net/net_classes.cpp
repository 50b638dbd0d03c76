#include "net/net_classes.h"

#include "core/scripts/lua_binder.h"
#include "core/scripts/lua_util.h"
#include "engine/classes/classes.h"
#include "net/lua_messages.h"
#include "net/msg_util.h"
#include "net/network_manager.h"

namespace client {
namespace {

void describeHandlers(Class<LuaUtil> c) {
  c.classMethod<[](const std::string& msgID) { the<MsgUtil>().removeEventListener(msgID); }>("RemoveMsgListener");
}

}  // namespace

void addNetClasses() {
  the<Classes>().add<NetworkManager>();
  the<Classes>().extend<LuaUtil, &describeHandlers>();
  the<LuaBinder>().addModules = &addMessages;
}

}  // namespace client
