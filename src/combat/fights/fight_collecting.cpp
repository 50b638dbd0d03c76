// What the own player does behind a progress bar of the scripts: collecting, reading, rescuing.
#include <utility>

#include "actors/own/player_connect.h"
#include "combat/fights/fight_control.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/scripts/lua_util.h"
#include "engine/texts/number_text.h"
#include "records/role/auto_route_vo.h"
#include "records/things/an_const.h"
#include "records/things/an_data.h"
#include "records/things/monster_type.h"
#include "world/hud/teach_control.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

// Collectables with a way of their own, by their ids in the tables.
bool needsPreparing(int cid) { return cid >= 505000021 && cid <= 505000024; }
bool isLeagueResource(int cid) { return cid >= 505000031 && cid <= 505000034; }
int secondsToCollect(int cid) { return cid == 505020002 ? 30 : 2; }

}  // namespace

bool FightControl::canCollect(const ThingData* data) {
  const auto* living = dynamic_cast<const AnData*>(data);
  return living && living->monsterType == MonsterType::collectable;
}

AnimalPlayer* FightControl::getCollectThing(const std::string& cid) {
  auto* selected = the<ThingUtil>().get<AnimalPlayer>(the<GlobalVar>().selectedId);
  return selected && selected->data()->cid == cid && canCollect(selected->data().get()) ? selected : nullptr;
}

void FightControl::sendProduce(const Target& target) {
  const auto* route = std::get_if<std::shared_ptr<AutoRouteVO>>(&target);
  const Ref<ThingPlayer> thing =
      route && *route ? getCollectThing(std::to_string((*route)->thingId)) : objectIn(target);
  if (!thing || !_player) return;
  const auto self = share(this);
  const auto data = thing->data();
  const int cid = numberIn<int>(data->cid).value_or(0);
  _target = thing;

  if (needsPreparing(cid)) {
    PlayerConnect::sCollectPrepare(data->roleId);
  } else if (isLeagueResource(cid)) {
    constexpr int occupying = 10001;
    if (_player->actionID() == occupying) return;
    AppFacade::Instance().SendNotification("sFactionOccupyRes", data->roleId);
  } else {
    collect(*thing, secondsToCollect(cid));
  }
}

// Each step may call the scripts. They may answer at once, or when another bar fills already, or give another order.
void FightControl::collect(ThingPlayer& thing, int seconds) {
  if (!_player || _player->isDead) return;
  const auto self = share(this);
  const Ref<ThingPlayer> collected = &thing;
  bar_ = std::make_unique<Object>();
  const Ref<Object> bar = bar_.get();
  LuaUtil::ShowCollectWindow(thing.data()->cid, seconds, {this, [this, bar] { onCollected(bool(bar)); }});
  if (!bar || !collected || !collected->avatar()) return;
  // First what leads back to standing: the end of a walk on which it was stopped just now, and the way off its mount.
  if (_player && _player->isMove()) _player->walking({});
  if (_player && _player->isRideOnMount()) _player->JumpDownMount(true);
  if (bar && _player) _player->ChangeWeaponToBack();
  if (bar && _player) _player->SetAction(AnConst::Collect);
  if (bar && _player) PlayerConnect::sCollectAction();
}

void FightControl::onCollected(bool isPresentBar) {
  const auto self = share(this);
  if (isPresentBar) endCollecting();
  onAttackTimer();
}

void FightControl::endCollecting() {
  if (std::exchange(bar_, nullptr)) endCollectAction();
}

void FightControl::endCollectAction() {
  if (_player && _player->actionType == AnConst::Collect) _player->WalkOrStand();
}

// These two bars remember what they are about: an attack may take `_target` meanwhile.

void FightControl::SendLoading(std::shared_ptr<AutoRouteVO> route) {
  if (!route) return;
  _target = route;
  auto afterLoading = [route] { AppFacade::Instance().SendNotification("sTaskReadBar", route->exitId); };
  LuaUtil::ShowCollectWindow(std::to_string(route->thingId), 2, {this, afterLoading});
}

void FightControl::sendPeople(ThingPlayer& thing) {
  const auto data = thing.data();
  if (!data) return;
  _target = Ref<ThingPlayer>(&thing);
  the<TeachControl>().RemoveEffect(data->roleId);
  auto complete = [data] { AppFacade::Instance().SendNotification("sSavePeople", data->roleId); };
  LuaUtil::ShowCollectWindow(data->cid, 3, {this, complete});
}

}  // namespace client
