// Drops come into view.
#include <algorithm>

#include "audio/sounds/audio_manager.h"
#include "messages/core/combat.h"
#include "messages/core/movement.h"
#include "net/handlers.h"
#include "records/items/tool_util.h"
#include "records/things/player_data.h"
#include "records/things/thing_data.h"
#include "world/feed/pushes.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

void onDropItem(const Proto80400112& notice) {
  auto isOwn = [](int64_t id) { return the<PlayerData>().isRole(id); };
  if (std::any_of(notice.no_viewer_set.begin(), notice.no_viewer_set.end(), isOwn)) return;
  if (std::none_of(notice.viewer_set.begin(), notice.viewer_set.end(), isOwn)) return;
  constexpr int firstMoneyItem = 205910001, kindsOfMoney = 4;
  const bool isMoney = notice.goods_type != 1;
  if (isMoney && (notice.money_type < 0 || notice.money_type >= kindsOfMoney)) {
    return logError("The drop {} is of the unknown money {}", notice.drop_id, notice.money_type);
  }

  const glm::vec2 point = pushedPoint(notice);
  auto drop = std::make_shared<DropItemData>();
  drop->kind = AnKind::DROP_ITEM;
  drop->roleId = notice.drop_id;
  drop->px = point.x;
  drop->py = point.y;
  drop->type = notice.drop_type;
  drop->amount = notice.amount;
  drop->isAutoPickUp = notice.no_auto_pickup == 0;
  drop->cid = std::to_string(isMoney ? firstMoneyItem + notice.money_type : notice.item_id);
  drop->setSrcCid(ToolUtil::getDropModel(drop->cid));
  the<ThingUtil>().addDropThing(drop);
}

void onDropInDead(const Proto80400231& notice) {
  if (!the<PlayerData>().isRole(notice.mover_id)) the<AudioManager>().play("drop", false);
}

}  // namespace

void listenToDropPushes() {
  onMessage(onDropItem);
  onMessage(onDropInDead);
}

}  // namespace client
