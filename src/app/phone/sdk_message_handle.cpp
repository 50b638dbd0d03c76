#include "app/phone/sdk_message_handle.h"

#include "app/phone/center_requests.h"
#include "app/phone/channels.h"
#include "core/environment/runtime_environment.h"
#include "core/environment/sdk_info.h"
#include "core/environment/sdk_platform.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/texts/lan_util.h"
#include "engine/application.h"
#include "engine/log.h"
#include "engine/split.h"

namespace client {
namespace {

enum SDKMessageType {
  ON_NOTIFICATION,
  ON_CHANGE_NET_STATE,
  ON_LOGIN,
  ON_GET_PHONE_INFO,
  ON_LOGOUT,
  ON_CLICK_RETRY,
  ON_CHANGE_USER,
  ON_WIFI_LVLCHANGE,
  ON_BATTERY_LVLCHANGE,
  ON_PICTURE_STATE,
};

// The scripts ask for the list of servers with what the login gave.
void onLogin(const std::string& info) {
  auto& environment = the<RuntimeEnvironment>();
  if (!environment.userID.empty()) return;
  if (the<SDKPlatform>().CUR_PLATFORM == SDKPlatformType::wr) {
    if (info.empty()) {
      return AppFacade::Instance().SendNotification(NotiConst::GAME_OperateAlert, LanUtil::getValue(87));
    }
    environment.sId = info;
  }
  std::string query = fill(Channel::current().serverList, {{"info", info},
                                                           {"user", environment.userID},
                                                           {"market", std::to_string(environment.market)},
                                                           {"version", the<Application>().version}});
  AppFacade::Instance().SendNotification("GAME_sGetServerList", query);
}

void onPhoneInfo(const std::string& info) {
  the<SDKInfo>().SetPhoneInfo(info);
  CenterRequests::Regstat("0");
}

void onChangeUser(const std::string& info) {
  the<RuntimeEnvironment>().userID.clear();
  AppFacade::Instance().SendNotification("GAME_SwitchAccount", "2;" + info);
}

}  // namespace

bool SDKMessageHandle::HandleMessage(const std::string& msg) {
  std::vector<std::string> parts = split(msg, ';');
  auto code = Value(parts[0]).to<int32_t>();
  if (parts.size() != 2 || !code) {
    // Without its text: that may be a login token.
    logError("msg'format is wrong: {} parts, code {}", parts.size(), code.value_or(-1));
    return false;
  }
  logInfo("The phone host reports {}", *code);
  const std::string& info = parts[1];
  switch (*code) {
    case ON_NOTIFICATION:
      AppFacade::Instance().SendNotification("SDK_Notification", info);
      return true;
    case ON_LOGIN:
      onLogin(info);
      return true;
    case ON_GET_PHONE_INFO:
      onPhoneInfo(info);
      return true;
    case ON_LOGOUT:
      AppFacade::Instance().SendNotification("GAME_OnLogout");
      return true;
    case ON_CHANGE_USER:
      onChangeUser(info);
      return true;
    case ON_PICTURE_STATE:
      AppFacade::Instance().SendNotification("OnPictureSave", info);
      return true;
    case ON_CHANGE_NET_STATE:
    case ON_CLICK_RETRY:
    case ON_WIFI_LVLCHANGE:
    case ON_BATTERY_LVLCHANGE:
      return true;
    default:
      return false;
  }
}

}  // namespace client
