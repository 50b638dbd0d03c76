// Pets, companions and drops come into view.
#include <algorithm>

#include "audio/sounds/audio_manager.h"
#include "messages/core/combat.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "net/handlers.h"
#include "records/items/tool_util.h"
#include "records/things/player_data.h"
#include "world/feed/beauty_util.h"
#include "world/feed/pushes.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

template <class Data>
std::shared_ptr<Data> recordAt(int kind, int64_t roleId, glm::vec2 point) {
  auto data = std::make_shared<Data>();
  data->kind = kind;
  data->roleId = roleId;
  data->px = point.x;
  data->py = point.y;
  return data;
}

void petEnter(const Proto80400103& notice) {
  const glm::vec2 besideItsMaster{1, 0};
  auto pet = recordAt<PetData>(AnKind::PET, notice.beast_id, pushedPoint(notice) + besideItsMaster);
  pet->appearanceId = notice.beast_appearance_id;
  pet->cid = std::to_string(notice.beast_appearance_id);
  pet->setNickname(notice.beast_name);
  pet->ability = notice.ability;
  pet->lvl = pet->growth_lvl = notice.growth_lvl;
  pet->spd = notice.beast_speed / 100.0;
  pet->space_id = notice.space_id;
  pet->ownerId = notice.master_id;
  the<ThingUtil>().addPet(pet);
}

void onRecovery(const Proto80400602& notice) { the<ThingUtil>().updateUserPet(notice.master_id, notice.beast_id); }

void BeautyEnter(const Proto80403500& notice) {
  auto beauty = recordAt<BeautyData>(AnKind::BEAUTY, notice.beauty_id, pushedPoint(notice));
  beauty->cid = std::to_string(notice.beauty_sort);
  beauty->setSrcCid(BeautyUtil::getSrcById(notice.beauty_sort));
  beauty->dir = float(notice.toward);
  beauty->spd = notice.beauty_speed / 100.0;
  beauty->space_id = notice.space_id;
  beauty->ownerId = notice.master_id;
  the<ThingUtil>().addBeauty(beauty);
}

void onDropItem(const Proto80400112& notice) {
  auto isOwn = [](int64_t id) { return the<PlayerData>().isRole(id); };
  if (std::any_of(notice.no_viewer_set.begin(), notice.no_viewer_set.end(), isOwn)) return;
  if (std::none_of(notice.viewer_set.begin(), notice.viewer_set.end(), isOwn)) return;
  constexpr int firstMoneyItem = 205910001, kindsOfMoney = 4;
  const bool isMoney = notice.goods_type != 1;
  if (isMoney && (notice.money_type < 0 || notice.money_type >= kindsOfMoney)) {
    return logError("The drop {} is of the unknown money {}", notice.drop_id, notice.money_type);
  }

  auto drop = recordAt<DropItemData>(AnKind::DROP_ITEM, notice.drop_id, pushedPoint(notice));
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

void listenToFollowerPushes() {
  onMessage(petEnter);
  onMessage(onRecovery);
  onSuccess(BeautyEnter);
  onMessage(onDropItem);
  onMessage(onDropInDead);
}

}  // namespace client
