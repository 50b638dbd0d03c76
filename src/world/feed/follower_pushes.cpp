// Pets and companions come into view.
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "net/handlers.h"
#include "records/things/an_data.h"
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

}  // namespace

void listenToFollowerPushes() {
  onMessage(petEnter);
  onMessage(onRecovery);
  onSuccess(BeautyEnter);
}

}  // namespace client
