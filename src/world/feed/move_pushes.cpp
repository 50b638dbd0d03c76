// Where the others go.
#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "messages/core/combat.h"
#include "messages/core/league_war.h"
#include "messages/core/movement.h"
#include "net/handlers.h"
#include "records/role/friend_vo.h"
#include "records/things/an_const.h"
#include "records/things/player_data.h"
#include "world/feed/pushes.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

void thingMoveHandler(const Proto80400105& notice) {
  auto& things = the<ThingUtil>();
  if (notice.step_list.empty() || (the<PlayerData>().isRole(notice.mover_id) && !things.isWatchStatue)) return;
  AnimalPlayer::Path points;
  points.reserve(notice.step_list.size());
  for (const ProtoCoord& step : notice.step_list) points.push_back(pushedPoint(step));
  things.thingMove(notice.mover_id, points, float(notice.toward));

  const auto& role = the<PlayerData>().data;
  if (!role) return;
  for (const auto& near : role->nearList) {
    if (!near || near->id != notice.mover_id) continue;
    near->posX = points.back().x;
    near->posY = points.back().y;
    break;
  }
}

void thingDirectionHandler(const Proto80400385& notice) {
  auto* animal = the<ThingUtil>().get<AnimalPlayer>(notice.target_id);
  if (!animal || the<PlayerData>().isRole(notice.target_id)) return;
  animal->data()->dir = pushedNumber(notice.angle);
  animal->setDirection(notice.angle);
}

void onPlayerJump(const Proto80400210& notice) {
  if (the<PlayerData>().isRole(notice.mover_id)) return;
  const glm::vec2 end = pushedPoint(notice.location);
  the<ThingUtil>().jumpThing(notice.mover_id, notice.id, notice.step, end.x, end.y);
}

void onUserRushing(const Proto80400225& notice) {
  auto* animal = the<ThingUtil>().get<AnimalPlayer>(notice.mover_id);
  if (!animal || the<PlayerData>().isRole(notice.attack_id)) return;
  animal->pull(pushedPoint(notice), notice.dart_type == 1 ? AnConst::Rush : AnimalPlayer::noAction);
}

// A skill has moved its caster and its targets.
void OnThingPosition2(const Proto80400384& notice) {
  auto place = [](const ProtoIDCoord& at) {
    if (auto* animal = the<ThingUtil>().get<AnimalPlayer>(at.id)) animal->setTitlePoint(at.pixel_x, at.pixel_y, false);
  };
  if (notice.release != ProtoIDCoord()) place(notice.release);
  for (const ProtoIDCoord& target : notice.targets) place(target);
}

void WatchingStatue(const Proto80400222& notice) {
  the<ThingUtil>().isWatchStatue = notice.state != 0;
  the<ThingUtil>().SetWatchingStatue();
}

void onNearPlayerUpdate(const Proto80400233& notice) {
  const auto& role = the<PlayerData>().data;
  if (!role) return;
  role->nearList.clear();
  for (const ProtoNearRole& near : notice.role_list) {
    if (near.role_id == role->roleId) continue;
    FriendVO& entry = *role->nearList.emplace_back(std::make_shared<FriendVO>());
    entry.id = near.role_id;
    entry.name = near.role_name;
    entry.lvl = near.level;
    entry.posX = near.location.pixel_x;
    entry.posY = near.location.pixel_y;
    entry.name_color = near.name_color;
    entry.sceneId = role->sceneId;
    entry.priority = FriendUtil::TYPE_NEAR;
    entry.isOnline = true;
  }
}

}  // namespace

void listenToMovePushes() {
  onMessage(thingMoveHandler);
  onMessage(thingDirectionHandler);
  onMessage(onPlayerJump);
  onMessage(onUserRushing);
  onMessage(OnThingPosition2);
  onSuccess(WatchingStatue);
  onMessage(onNearPlayerUpdate);
}

}  // namespace client
