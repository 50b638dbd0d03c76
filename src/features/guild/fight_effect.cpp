#include "features/guild/fight_effect.h"

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "engine/scenes/node.h"
#include "features/requests.h"
#include "world/registry/thing_util.h"

namespace client {

void FightEffect::loadBodyComplete(const Value&) {
  if (!model() || !data()) return;
  model()->name = std::to_string(data()->roleId);
  model()->resetPlace();
}

void FightEffect::initBoxCollider() { addBoxCollider(ThingUtil::getBodilyCenter(data()->srcCid()), {3, 0.1f, 1}); }

void FightEffect::onClick() {
  if (getData() && getData()->activityData == Value("treasureMap"))
    AppFacade::Instance().SendNotification(NotiConst::S_SELECTED_TREASUREMAP);
}

}  // namespace client
