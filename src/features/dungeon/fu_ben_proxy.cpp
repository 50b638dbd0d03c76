/*
 * Translates between the scripts and the server for dungeons. requests() maps the names that
 * scripts send to functions that read the body and send a message; the constructor registers the
 * handlers for the answers, which notify the scripts, show alerts or open and close the team
 * window. Some answers lead to another request: two of them first ask the player to confirm, and
 * one fetches the dungeon list again. Entering a dungeon also leaves its id in FuBenUtil.
 */
#include "features/dungeon/fu_ben_proxy.h"

#include <algorithm>

#include "core/hub/app_facade.h"
#include "core/hub/module_param.h"
#include "core/hub/noti_const.h"
#include "core/texts/lan_util.h"
#include "core/timers/time_transform.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/texts/filled.h"
#include "engine/texts/split.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/dungeon.h"
#include "messages/core/logic.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "net/handlers.h"
#include "records/role/fu_ben_util.h"
#include "records/role/money_data.h"
#include "records/role/team_vo.h"
#include "records/things/player_data.h"
#include "ui/windows/my_alert.h"

namespace client {
namespace {

// ---- requests that are more than a line

// Asks to buy more visits.
void getUseMoney(int id, int count, int64_t gold) {
  // The balance has 64 bits but the message's field takes an int, so larger amounts are capped
  // instead of wrapping round: 3,000,000,000 is sent as 2,147,483,647.
  const auto shownGold = int(std::clamp<int64_t>(gold, INT32_MIN, INT32_MAX));
  sendRequest(Proto10400919{.script_sort = id, .inc_times = count, .cur_gold = shownGold});
}

void buyOneVisit(int id) { getUseMoney(id, 1, the<PlayerData>().role().moneyData->gold); }

// Chapter 100 isn't a place to enter but the sign for buying: (5, 1, 100) sends Proto10400919 with
// one visit for dungeon 5, while (5, 1, 2) sends Proto10400901. The id is stored in FuBenUtil
// before the choice, so buying changes it too.
void intoScene(int id, int piece, int chapter) {
  constexpr int chapterThatBuys = 100;
  the<FuBenUtil>().fuBenId = id;
  if (chapter == chapterThatBuys) return buyOneVisit(id);
  sendRequest(Proto10400901{.script_sort = id, .piece = piece, .chapter = chapter});
  logInfo("intoScene  Proto10400901:{:.3f}", the<Clock>().seconds());
}

// Here a flag of -1 stands for buying a visit; with any other value the flag itself isn't sent. As
// in intoScene(), the id is stored in both cases.
void intoFuben2(int id, int flag) {
  the<FuBenUtil>().fuBenId = id;
  flag == -1 ? buyOneVisit(id) : sendRequest(Proto10100414{.script_sort = id});
}

// A list of id, piece and chapter, or the three in a text with commas.
void challenge(const Body& body) {
  // Both forms end up as a list, but the entries of a split text are still texts and need
  // integerText(). "12,3,0" gives dungeon 12, piece 3 and chapter 1, because the chapter is raised
  // to at least 1. "sMopupFuben" calls intoScene() without that minimum.
  const Body list = body.isText() ? Body(split(body.text(), ',')) : body;
  auto entry = [&](int index) { return body.isText() ? list[index].integerText() : list[index].integer(); };
  intoScene(entry(0), entry(1), std::max(entry(2), 1));
}

void switchFuben(const Body& body) {
  const int id = body.integerText();
  // For a player who doesn't lead the team the request is dropped without a word.
  if (the<PlayerData>().role().teamVo->isLeager) sendRequest(Proto10100413{.fb_id = id});
}

// The message as a table, or as a body that `messages.encode` made.
void SendMaterial(const Body& body) {
  const auto* encoded = body.value().get<MessageBody>();
  // The bytes are decoded into the typed message first, so both forms leave through the same
  // sendRequest() with a Proto10401402.
  if (encoded) return sendRequest(ProtoFactory::deserialize<Proto10401402>(encoded->bytes));
  sendRequest(Proto10401402{.sort = body["sort"].integer()});
}

// ---- answers

template <ProtoStruct T>
Value forScripts(const T& message) {
  // Copies the message into shared ownership, because the scripts' value may outlive the reference
  // that a handler gets.
  return std::make_shared<ProtoMessage>(message);
}

// Wraps the records one by one in their order; no records give an empty list, not an empty value.
template <ProtoStruct T>
Value forScripts(const ProtoList<T>& records) {
  Value::List list;
  for (const T& record : records) list.push_back(forScripts(record));
  return list;
}

// Scripts get the whole message, or none when its body doesn't decode: so this handler takes the packet.
template <ProtoStruct T>
void passOn(const char* name, bool alsoWithError) {
  // Listeners are keyed by the message id as text. The lambda keeps only the pointer `name`, so
  // callers have to pass a string that lives as long as the listener, such as a literal.
  the<MsgUtil>().addEventListener(std::to_string(T::protoClass.id()), [=](const ByteCode& packet) {
    // With alsoWithError the scripts are told of failed answers too; otherwise a packet with an
    // error code ends here and they hear nothing.
    if (packet.getErrorCode() != 0 && !alsoWithError) return;
    const auto message = MsgUtil::unSerialize<T>(packet.getBody());
    AppFacade::Instance().SendNotification(name, message ? forScripts(*message) : Value());
  });
}

// The question's text takes `value` in its placeholder. The request goes out only from the
// callback, which may run long after this function has returned, so it holds the id by value.
void askBeforeSending(int request, int textKey, const std::string& value, int titleKey) {
  MyAlert::getInstance().showWindow(
      filled(LanUtil::getValue(textKey), {value}), [request] { sendRequest(BaseCmd{request}); },
      LanUtil::getValue(titleKey));
}

}  // namespace

// The returned span points into a static table and stays valid after the call.
std::span<const Request> FuBenProxy::requests() {
  // Each entry fixes the form of body it can read: by position as in b[0], by key as in b["id"],
  // or as one plain value. Scripts have to send that form, so changing a reader here means
  // changing the callers. Several names may share a message: "sFubenOverMopup" and
  // "sFubenMopupStop" both send 11401204.
  static constexpr Request table[] = {
      // going in and out
      {"sExchallengeFuben", challenge},
      {"sMopupFuben", [](const Body& b) { intoScene(b[0].integer(), b[1].integer(), b[2].integer()); }},
      {"sFubenInto", [](const Body& b) { intoFuben2(b[0].integer(), b[1].integer()); }},
      {"sFubenExit", withoutBody<10400902>},
      {"sFubenStart", [](const Body&) { sendRequest(Proto10400905{}); }},
      {"sFubenPause", withoutBody<10400904>},
      {"sStartFuben", withoutBody<10400915>},
      {"sExitNewbie", withoutBody<10400907>},
      {"sEnterFieldFuben", withoutBody<10401511>},
      {"sKillPeople", withoutBody<10401401>},
      {"sEnterFourXiang", withoutBody<10401501>},
      {"sDramaFubenStart", [](const Body& b) { sendRequest(Proto10400930{.scene_id = b.integerText()}); }},
      // inside
      {NotiConst::S_PLAYER_JUMP_OVER,
       [](const Body& b) { sendRequest(Proto10400114{.pixel_x = b.point().x, .pixel_y = b.point().y}); }},
      {"sPlayerSlide",
       [](const Body& b) { sendRequest(Proto10400113{.pixel_x = b.point().x, .pixel_y = b.point().y}); }},
      {"sTurnCard", [](const Body& b) { sendRequest(Proto10400910{.index = b.integerText()}); }},
      {"sFubenZhenFa", [](const Body& b) { sendRequest(Proto10400908{.puppet = b.integer()}); }},
      {"sFubenBuyUse", [](const Body& b) { sendRequest(Proto10400917{.relive_mode = b.integerText()}); }},
      {"sFubenReveiveInfo", [](const Body& b) { sendRequest(Proto10400916{.relive_mode = b.integerText()}); }},
      {"sDramaFubenStep", [](const Body& b) { sendRequest(Proto10400906{.novice_step = b.integerText()}); }},
      {"sDramaFubenStepAttack", [](const Body&) { sendRequest(Proto10400921{}); }},
      {"sNewBieFubenFight", withoutBody<10400936>},
      {"sBossLastHit", withoutBody<10400935>},
      {"sSendMaterial", SendMaterial},
      // chapters, awards and visits
      {"sFubenList", withoutBody<getFubenList>},
      {"sFubenChapter", withoutBody<10400911>},
      {"sFubenZhanyao", [](const Body& b) { sendRequest(Proto10400909{.piece = b.integerText()}); }},
      {"sZhayaoAwardInfo", [](const Body& b) { sendRequest(Proto10400933{.piece = b.integerText()}); }},
      {"sGetZhanyaoAward",
       [](const Body& b) { sendRequest(Proto10400934{.piece = b[0].integer(), .award_star = b[1].integer()}); }},
      {"sFubenLeftTimes", [](const Body& b) { sendRequest(Proto10400914{.script_sort = b.integerText()}); }},
      {"sFubenAddTimes",
       [](const Body& b) { getUseMoney(b["id"].integer(), b["num"].integer(), b["gold"].longText()); }},
      {"sBuyFubenTime", [](const Body& b) { sendRequest(Proto10400920{.inc_times = b.number()}); }},
      {"sBuyFubenStrength", [](const Body& b) { sendRequest(Proto10100162{.one_mount = b.number()}); }},
      // sweeps
      {"sFubenMopupInfo", withoutBody<11401201>},
      {"sFubenMopup", [](const Body& b) { sendRequest(Proto11401202{.script_sort = b.integerText()}); }},
      {"sFubenFastMopup", withoutBody<fastMopup>},
      {"sFubenOverMopup", withoutBody<11401204>},
      {"sFubenMopupStop", withoutBody<11401204>},
      {"sFubenMopupAward", withoutBody<11401205>},
      {"sFubenMoneyMopup", withoutBody<moneyPopup>},
      {"sFubenMopupMoney", withoutBody<11401207>},
      {"sMopupLeftTimes", withoutBody<11401208>},
      {"sFubenTime", [](const Body& b) { sendRequest(Proto10400912{.script_sort = b.integerText()}); }},
      {"sFubenFastTime", withoutBody<10400913>},
      // teams
      {"sFubenTeamInfo", [](const Body& b) { sendRequest(Proto10100401{.fb_id = b.integerText()}); }},
      {"sFubenTeamInfo2", withoutBody<10100301>},
      {"sFubenResponseTeam", [](const Body& b) { sendRequest(Proto10100410{.oper_type = b.integerText()}); }},
      {"sFubenRecruit", [](const Body& b) { sendRequest(Proto10100417{.role_id = b.longText()}); }},
      {"sFubenRecruitAll", withoutBody<10100402>},
      {"sRecruitNewbie", [](const Body& b) { sendRequest(Proto10100416{.is_introduction = b.integer()}); }},
      {"sFubenDissolve", withoutBody<10100415>},
      {"sFubenTeamFriend", withoutBody<10100403>},
      {"sFubenPrepare", [](const Body& b) { sendRequest(Proto10100409{.ready_state = b.flagText()}); }},
      {"sTeamerCloseWindow", withoutBody<10100418>},
      {"sFubenSwitch", switchFuben},
  };
  return table;
}

FuBenProxy::FuBenProxy() : Proxy(NAME) {
  // The first two pass failed answers on as well, while "rFubenLeftTimes" is sent for successful
  // ones only.
  passOn<Proto50400909>("rFubenZhanyao", true);
  passOn<Proto50400933>("rZhayaoAwardInfo", true);
  passOn<Proto50400914>("rFubenLeftTimes", false);
  // The notification carries no body, so scripts learn only that the request succeeded.
  onSuccess(50400934, [] { AppFacade::Instance().SendNotification("rGetZhanyaoAward"); });
  // The plus sign turns the lambda into a plain function pointer, whose parameter type tells
  // onMessage which message is meant; no id is given here.
  onMessage(
      +[](const Proto50400911& reply) { AppFacade::Instance().SendNotification("rFubenChapter", reply.max_piece); });
  onMessage(
      +[](const Proto80400916& notice) { AppFacade::Instance().SendNotification("contractUpdate", notice.date_tick); });
  onMessage(+[](const Proto80400920& notice) { showAlertLine(110304, {notice.killer_name, notice.bekill_name}); });
  onMessage(+[](const Proto80400922& notice) { showAlertLine(110305, {notice.red_name, notice.bekill_name}); });
  // Besides the alert, this sends the same request as "sFubenList", so that the list is fetched
  // anew after the change.
  onSuccess(50100162, [] {
    showAlertLine(102332);
    sendRequest(BaseCmd{getFubenList});
  });

  // Only the nested records are passed on, so scripts get a list here and not the whole message as
  // from passOn().
  onSuccess(+[](const Proto51401208& reply) {
    AppFacade::Instance().SendNotification("rMopupLeftTimes", forScripts(reply.script_info));
  });
  // First half of a fast sweep: the reply's time is put into the question, and fastMopup goes out
  // once the player confirms. "sFubenFastMopup" sends the same request without asking.
  onSuccess(+[](const Proto50400913& reply) {
    askBeforeSending(fastMopup, 102329, TimeTransform::transSeconds6(reply.use_tick), 107508);
  });
  // The same two steps for the sweep paid with gold, with the price in the question and moneyPopup
  // as the request.
  onSuccess(
      +[](const Proto51401207& reply) { askBeforeSending(moneyPopup, 102330, std::to_string(reply.gold), 107509); });

  onSuccess(+[](const Proto50100416& reply) {
    AppFacade::Instance().SendNotification("rFubenAvatarList", forScripts(reply.replacement_role_list));
  });
  onMessage(+[](const Proto50100403& reply) {
    AppFacade::Instance().SendNotification("rFubenTeamFriend", forScripts(reply.role_list));
  });
  onMessage(+[](const Proto80100406& notice) {
    AppFacade::Instance().SendNotification("rTeamLeftTimes", forScripts(notice.use_times_set));
  });
  onSuccess(50100415, [] {  // the team was dissolved
    showAlertLine(102333);
    openWindow(ModuleParam::FU_BEN_TEAM, -1);
  });
  // The handler takes the error code but doesn't look at it, so the alert and the closing happen
  // in any case.
  onMessage(80100407, [](int) {
    showAlertLine(102334);
    closeWindow(ModuleParam::FU_BEN_TEAM, -1);
  });

  // None of these ids has a handler above. One that gets a handler should leave this list.
  for (int id : {50400905, 51401204, 51401205, 50400916, 80400913, 80400926, 80400364, 80400917, 80400921, 80400923,
                 80400236, 80401412}) {
    ignoreMessage(id);
  }
}

}  // namespace client
