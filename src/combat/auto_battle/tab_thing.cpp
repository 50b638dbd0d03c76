#include "combat/auto_battle/tab_thing.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "actors/living/beauty.h"
#include "actors/living/pet.h"
#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/clock.h"
#include "records/fights/attack_vo.h"
#include "records/role/fu_ben_util.h"
#include "records/things/player_data.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

enum class TargetRank { monster, oddMonster, other, player, attacksMe };

TargetRank targetRankOf(const AnData& data) {
  if (data.attacking && data.attacking->aimsAtRole()) return TargetRank::attacksMe;
  if (data.kind == AnKind::USER && dynamic_cast<const UsData*>(&data)) return TargetRank::player;
  if (data.kind != AnKind::MONSTER) return TargetRank::other;
  return data.cid.starts_with("505") ? TargetRank::oddMonster : TargetRank::monster;
}

bool isDeadMonster(const ThingPlayer& thing) {
  const auto* animal = dynamic_cast<const AnimalPlayer*>(&thing);
  return animal && animal->isDead && thing.data()->kind == AnKind::MONSTER;
}

bool isTargetCandidate(const ThingPlayer& thing) {
  if (!thing.inView || !thing.data()->canSelect || isDeadMonster(thing)) return false;
  return !dynamic_cast<const RolePlayer*>(&thing) && !dynamic_cast<const Pet*>(&thing) &&
         !dynamic_cast<const Beauty*>(&thing);
}

// Its object, unless that has left or died since the list was made, is a shadow, or of another kind.
ThingPlayer* stillOfKind(const SortVO& entry, int kind) {
  ThingPlayer* thing = the<ThingUtil>().getThingById(entry.id);
  if (!thing || isDeadMonster(*thing) || entry.data->shadowTargetId > 0) return nullptr;
  return kind == TabThing::anyKind || kind == entry.data->kind ? thing : nullptr;
}

}  // namespace

void TabThing::sort() {
  data.clear();
  _lastSort = the<Clock>().seconds();
  const RolePlayer* player = the<GlobalVar>().player.get();
  if (!player) return;
  the<ThingUtil>().things().each([&](int64_t id, ThingPlayer& thing) {
    auto living = std::dynamic_pointer_cast<AnData>(thing.data());
    const float distance = glm::distance(thing.currentPoint(), player->currentPoint());
    if (living && isTargetCandidate(thing) && !std::isnan(distance)) data.push_back({id, distance, std::move(living)});
  });
  std::ranges::sort(data, {},
                    [](const SortVO& each) { return std::tuple(targetRankOf(*each.data), each.dis, each.id); });
}

void TabThing::sortWhenDue() {
  if (!_lastSort || std::round((the<Clock>().seconds() - *_lastSort) * 1000) >= DELAY) sort();
}

int64_t TabThing::nextThingId(int type) {
  sortWhenDue();
  const auto first = std::ranges::find_if(data, [&](const SortVO& each) { return stillOfKind(each, type) != nullptr; });
  return first == data.end() ? 0 : first->id;
}

ThingPlayer* TabThing::nextThing(int type, bool isNeedReturn) {
  sortWhenDue();
  const auto own = the<PlayerData>().data;
  if (!isNeedReturn || !own) return nullptr;
  const bool byCamp = own->sceneId == FuBenUtil::RI_YUE_ZHENG_HUI && type == AnKind::USER;
  for (const SortVO& each : data) {
    ThingPlayer* thing = stillOfKind(each, type);
    if (!thing || !each.data->canSelect || (each.data->kind == AnKind::BiaoChe && own->pk_state == 0)) continue;
    if (byCamp ? each.data->camp_id != own->camp_id : each.id != own->partnerId) return thing;
  }
  return nullptr;
}

}  // namespace client
