/*
 * Connects the guild requests of the scripts and the guild messages of the server with
 * FactionUtil. The request functions fill their messages from the state kept there, and the
 * answers update records or call its methods. The treasure map requests depend on their order:
 * using a map stores its index, which selecting and finishing it send again.
 */
#include "features/guild/faction_proxy.h"

#include <algorithm>

#include "core/hub/noti_const.h"
#include "engine/log.h"
#include "engine/to_int.h"
#include "features/guild/faction_util.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/league_war.h"
#include "messages/core/logic.h"
#include "net/handlers.h"
#include "records/role/faction_vo.h"
#include "records/role/fu_ben_util.h"
#include "records/things/player_data.h"

namespace client {
namespace {

void logGuildMessage(int id) { logInfo("门派{}...............", id); }

// ---- requests

void sUsetreasureMapGood(const Body& body) {
  // The index is kept because the two later requests take nothing from their bodies and read it
  // from FactionUtil.
  const int index = the<FactionUtil>().treasureMapItemIndex = body.integer();
  sendRequest(Proto11400113{.index = index});
}

void sFinishtreasureMap(const Body&) {
  logGuildMessage(511400114);
  sendRequest(Proto11400114{.index = the<FactionUtil>().treasureMapItemIndex});
}

void sSelectedtreasureMap(const Body&) {
  const auto& guild = the<FactionUtil>();
  // The target point is held as floats and sent as integers; the scene is a fixed one. Index and
  // point have to be set before this request, or their initial zeros are sent.
  sendRequest(Proto10400305{.index = guild.treasureMapItemIndex,
                            .scene_id = FuBenUtil::TREASUREMAP_SCENEID,
                            .coord_x = toInt(guild.treasureEndPoint.x),
                            .coord_y = toInt(guild.treasureEndPoint.y)});
}

void sFactionAccept(const Body&) {
  const auto& guild = the<FactionUtil>();
  // The required strength is never sent below 1000: the initial 0 goes out as 1000, while 2500
  // stays 2500.
  sendRequest(
      Proto10100632{.auto_accept = guild.isAutoAccept, .accept_force = std::max(guild.autoAcceptFighting, 1000)});
}

// ---- answers

void rHasFaction(const Proto50100622& reply) {
  // Has to be stored first, because FactionUtil::rHasFaction() reads this flag to choose the
  // window.
  the<PlayerData>().role().factionVo->hasFaction = reply.league_flag != 0;
  the<FactionUtil>().rHasFaction();
}

void rFactionActivity(const Proto80400335& notice, int errorCode) {
  logGuildMessage(80400335);
  // The error code is checked after the logging, so failed notices leave a trace too but don't
  // touch the exits.
  if (errorCode == 0) the<FactionUtil>().activity(notice.activity_type, notice.activity_state);
}

void rDonateTip(const Proto80400345& notice, int errorCode) {
  logError("打怪通知");
  logGuildMessage(80400345);
  if (errorCode == 0) showAlertLine(100693, {std::to_string(notice.add_contri)});
}

// Logs each arrival, with or without an error, and runs the handler on success only. The handler
// is a plain function pointer, which fits static members of FactionUtil but not the others.
void logThenOnSuccess(int id, void (*handler)()) {
  onMessage(id, [=](int errorCode) {
    logGuildMessage(id);
    if (errorCode == 0) handler();
  });
}

}  // namespace

std::span<const Request> FactionProxy::requests() {
  static constexpr Request table[] = {
      {"sHasFaction", withoutBody<10100622>},
      {"sFactionAccept", sFactionAccept},
      {NotiConst::S_JOIN_FIGHT_FACTION_QUAN, [](const Body&) { sendRequest(Proto10400302{}); }},
      {"sExitFactionFight", withoutBody<10400304>},
      {"sUseTreasureMapGood", sUsetreasureMapGood},
      {"sFinishTreasureMap", sFinishtreasureMap},
      {NotiConst::S_SELECTED_TREASUREMAP, sSelectedtreasureMap},
      {"sEnterFactionGuard", withoutBody<10400319>},
      {"sOpenFactionProtect", [](const Body& b) { sendRequest(Proto10100642{.open_mode = b.integer()}); }},
      {"sFactionProtectRank", withoutBody<10100644>},
      {"sEnterOtherFaction", [](const Body& b) { sendRequest(Proto10400324{.league_id = b.longInteger()}); }},
      {"s_FECarPosition", withoutBody<10400325>},
  };
  return table;
}

FactionProxy::FactionProxy() : Proxy(NAME) {
  // No ids are given for these three: they follow from the message type in each function's first
  // parameter. The two passed to onMessage check the error code themselves.
  onSuccess(rHasFaction);
  onMessage(rFactionActivity);
  onMessage(rDonateTip);
  logThenOnSuccess(50400305, FactionUtil::removeTreasureEffect);
  logThenOnSuccess(80400353, FactionUtil::showAlertFight);
  logThenOnSuccess(80400354, FactionUtil::showEnterFight);
  // playProtectUpEffect() isn't static, so it needs the service's object and goes through a lambda
  // instead of logThenOnSuccess(); its arrival isn't logged.
  onSuccess(80400358, [] { the<FactionUtil>().playProtectUpEffect(); });
  ignoreMessage(50100648);
}

}  // namespace client
