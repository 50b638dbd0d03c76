#include "features/sworn/sworn_proxy.h"

#include "core/global_var.h"
#include "core/hub/module_param.h"
#include "core/hub/noti_const.h"
#include "engine/log.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/logic.h"
#include "net/handlers.h"
#include "records/things/player_data.h"
#include "ui/windows/popup_util.h"

namespace client {
namespace {

void aSwornID(const Proto80100104& notice) {
  const bool isSworn = notice.brother_id != 0;
  if (const auto& role = the<PlayerData>().data) role->isSworned = isSworn;
  logError("aSwornID:{}", Value(isSworn).as<std::string>());
}

void aPopSwornConfirmPanel() {
  the<PopupUtil>().closeAllWin("", true);
  openWindow(ModuleParam::NPC_TALK, 0, the<GlobalVar>().selectedId);
}

}  // namespace

std::span<const Request> SwornProxy::requests() {
  static constexpr Request table[] = {
      {NotiConst::S_SWORN, [](const Body& b) { sendRequest(Proto10101701{.will = b.flag() ? 0 : 1}); }},
      {"sOpenSwornPanel", withoutBody<10101702>},
      {"sChangeOath", [](const Body& b) { sendRequest(Proto10101703{.new_promise = b.text()}); }},
      {"sGiveWine",
       [](const Body& b) { sendRequest(Proto11402303{.role_id = b["id"].longText(), .amount = b["count"].number()}); }},
      {"sPartCompany", withoutBody<10101705>},
      {"sEasyFormTeam", withoutBody<10101706>},
      {"sOpenSwornMissionPanel", withoutBody<10101707>},
      {"sDrawSwornMissionAward", [](const Body& b) { sendRequest(Proto10101708{.index = b.integer()}); }},
  };
  return table;
}

SwornProxy::SwornProxy() : Proxy(NAME) {
  onSuccess(aSwornID);
  onSuccess(+[](const Proto80100105& notice) { showAlertLine(110703, {notice.role_name}); });
  onSuccess(80100106, &aPopSwornConfirmPanel);
}

}  // namespace client
