/*
 * Keeps the guild's things in the scene and asks the player about the guild war. The exits of the
 * war are added and removed as a group, and fightExitsList_ holds the ids of those present: it
 * prevents adding them twice and tells what to remove. The effect on the guarded object is
 * switched on at once and off by a frame timer. The window to open depends on the player's faction
 * record.
 */
#include "features/guild/faction_util.h"

#include <utility>

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "core/texts/lan_util.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/node.h"
#include "features/guild/fight_effect.h"
#include "features/requests.h"
#include "records/role/faction_vo.h"
#include "records/things/an_category.h"
#include "records/things/an_kind.h"
#include "records/things/player_data.h"
#include "records/things/sc_data.h"
#include "ui/windows/my_alert.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

// Looks below the avatar first and then below the model. The result is null without a thing, an
// avatar or such a node, so callers have to check it.
Node* protectUpEffectOf(const Ref<ThingPlayer>& thing) {
  if (!thing || !thing->avatar()) return nullptr;
  Node* effect = thing->avatar()->child("chuansongUP");
  return effect || !thing->model() ? effect : thing->model()->child("chuansongUP");  // a model hangs below the root
}

}  // namespace

// Removing the exits at the end of a scene also empties the list; otherwise addFightExits() would
// take them for present in the next one.
FactionUtil::FactionUtil() { the<ThingUtil>().sceneEnds += Callback<void()>::to<&FactionUtil::removeFightExits>(this); }

// ---- the guild war

void FactionUtil::activity(int activity_type, int activity_state) {
  constexpr int guildWar = 1, running = 1;
  // Other activities are ignored. For the guild war, state 1 adds the exits and every other state
  // removes them.
  if (activity_type == guildWar) activity_state == running ? addFightExits() : removeFightExits();
}

void FactionUtil::addFightExits() {
  if (!fightExitsList_.empty()) return;
  const Json exits = the<ConfigManager>().table("factionActivity")["1"]["npcs"];
  // A script that hears of a new exit may change the scene, which takes the exits away.
  for (size_t i = 0; i < exits.items().size() && fightExitsList_.size() == i; ++i) {
    auto data = std::make_shared<ActivityData>();
    // Ids follow the position in the table: 10000, 10001 and so on.
    data->roleId = 10000 + int64_t(i);
    data->kind = AnKind::ACTIVITY_THING;
    data->setCategory(AnCategory::EFFECT);
    data->setSrcCid(exits[i]["cid"].toText());
    data->px = floatIn(exits[i]["posX"]);
    data->py = floatIn(exits[i]["posY"]);
    data->activityData = int(i);
    const auto exit = ThingPlayer::make<FightEffect>();
    exit->setData(data);
    // Noted before add(), so that a removal set off by add() finds this id as well. If that
    // empties the list at i = 0, the loop goes on with i = 1 and size 0 and stops.
    fightExitsList_.push_back(data->roleId);
    the<ThingUtil>().add(*exit);
  }
}

void FactionUtil::removeFightExits() {
  // The member is emptied before the first removal, so a nested call finds nothing left to remove
  // and the loop runs over its own list.
  for (int64_t id : std::exchange(fightExitsList_, {})) the<ThingUtil>().removeThing(id, true);
}

void FactionUtil::showAlertFight() {
  MyAlert::getInstance().showWindow(LanUtil::getValue(100706),
                                    [] { AppFacade::Instance().SendNotification("sJoinFightFaction"); });
}

void FactionUtil::showEnterFight() {
  // The captions are set before showWindow(), so that they are in place for this question.
  MyAlert::settings().OK_STR = LanUtil::getValue(100203);
  MyAlert::settings().CANCEL_STR = LanUtil::getValue(101633);
  MyAlert::getInstance().showWindow(
      LanUtil::getValue(100707), [] { AppFacade::Instance().SendNotification(NotiConst::S_JOIN_FIGHT_FACTION_QUAN); });
}

// ---- what the guards protect

void FactionUtil::playProtectUpEffect() {
  constexpr int64_t protectedObject = 100;
  // The thing is kept in a member because hideProtectUpEffect() needs it when the timer fires.
  protectEffect_ = the<ThingUtil>().getThingById(protectedObject);
  Node* effect = protectUpEffectOf(protectEffect_);
  if (!effect) return;
  effect->setActive(false);  // so that it starts again
  effect->setActive(true);
  // Runs once, 60 frames later, and switches the effect off.
  FrameTimerManager::frames().add(60, 1, Tick::to<&FactionUtil::hideProtectUpEffect>(this));
}

void FactionUtil::hideProtectUpEffect() {
  // The node is looked up again instead of being kept, since the avatar or model may have changed
  // while the timer ran.
  if (Node* effect = protectUpEffectOf(protectEffect_)) effect->setActive(false);
}

// ---- treasure maps and the window

void FactionUtil::removeTreasureEffect() { the<ThingUtil>().removeThing(TREASUREEFFECT_ID, true); }

void FactionUtil::rHasFaction() const {
  // Both windows get the same targetPos; only the name depends on the flag.
  openWindow(the<PlayerData>().role().factionVo->hasFaction ? "FactionMainWindow" : "FactionCreateWindow", 0,
             targetPos);
}

}  // namespace client
