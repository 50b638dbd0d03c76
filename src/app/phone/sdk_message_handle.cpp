#include "app/phone/sdk_message_handle.h"

#include "app/phone/center_requests.h"
#include "app/phone/channels.h"
#include "core/environment/runtime_environment.h"
#include "core/environment/sdk_info.h"
#include "core/environment/sdk_platform.h"
#include "core/hub/alert_line.h"
#include "core/hub/app_facade.h"
#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/texts/number_text.h"
#include "engine/texts/split.h"

namespace client {
namespace {

// The scripts ask for the list of servers with what the login gave.
void onLogin(const std::string& info) {
  auto& environment = the<RuntimeEnvironment>();
  if (!environment.userID.empty()) return;
  if (the<SDKPlatform>().CUR_PLATFORM == SDKPlatformType::wr) {
    if (info.empty()) return showAlertLine(87);
    environment.sId = info;
  }
  AppFacade::Instance().SendNotification(
      "GAME_sGetServerList",
      fill(Channel::current().serverList,
           {{"info", info}, {"market", std::to_string(environment.market)}, {"version", the<Application>().version}}));
}

void onPhoneInfo(const std::string& info) {
  the<SDKInfo>().SetPhoneInfo(info);
  CenterRequests::Regstat("0");
}

void onChangeUser(const std::string& info) {
  the<RuntimeEnvironment>().userID.clear();
  AppFacade::Instance().SendNotification("GAME_SwitchAccount", "2;" + info);
}

void ignore(const std::string&) {}

// What to do with each message, by its code.
constexpr void (*reactions[])(const std::string& info) = {
    [](const std::string& info) { AppFacade::Instance().SendNotification("SDK_Notification", info); },
    ignore,  // another network
    onLogin,
    onPhoneInfo,
    [](const std::string&) { AppFacade::Instance().SendNotification("GAME_OnLogout"); },
    ignore,  // a click on "retry"
    onChangeUser,
    ignore,  // the strength of the Wi-Fi
    ignore,  // and of the battery
    [](const std::string& info) { AppFacade::Instance().SendNotification("OnPictureSave", info); },
};

}  // namespace

bool SDKMessageHandle::HandleMessage(const std::string& msg) {
  std::vector<std::string> parts = split(msg, ';');
  auto code = numberIn<int32_t>(parts[0]);
  if (parts.size() != 2 || !code) {
    // Without its text: that may be a login token.
    logError("msg'format is wrong: {} parts, code {}", parts.size(), code.value_or(-1));
    return false;
  }
  logInfo("The phone host reports {}", *code);
  if (*code < 0 || size_t(*code) >= std::size(reactions)) return false;
  reactions[*code](parts[1]);
  return true;
}

}  // namespace client
