#include "features/league_war/hegemont_proxy.h"

#include "core/global_var.h"
#include "features/league_war/hegemont_util.h"
#include "messages/core/league_war.h"
#include "net/handlers.h"
#include "world/scenes/thing_container.h"

namespace client {
namespace {

void rCanJump(const Proto80400343& notice) {
  ThingContainer* container = the<GlobalVar>().thingContainer.get();
  if (container && notice.jump_flag == 1) container->genrateEffect(false);
}

void rPos(const Proto80400346& notice) {
  the<HegemontUtil>().currentPos = notice.league_pos;
  the<HegemontUtil>().changeMpt();
}

}  // namespace

std::span<const Request> HegemontProxy::requests() {
  static constexpr Request table[] = {
      {"sRankHegemont", [](const Body& b) { sendRequest(Proto10400316{.war_index = b.integer()}); }},
      {"sEnterHegemont", withoutBody<10400317>},
      {"sHegemontAllRank", [](const Body& b) { sendRequest(Proto10400318{.page_index = b.integer()}); }},
  };
  return table;
}

HegemontProxy::HegemontProxy() : Proxy(NAME) {
  onSuccess(rCanJump);
  onSuccess(rPos);
}

}  // namespace client
