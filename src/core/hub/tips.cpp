#include "core/hub/tips.h"

#include <memory>

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/hub/win_param.h"
#include "engine/function.h"

namespace client {

void Tips::show() const {
  auto given = [](const std::string& text) { return text.empty() ? Value() : Value(text); };
  Table data{{"content", content},     {"title", given(title)},         {"btnText", given(btnText)},
             {"style", style},         {"callback", callback},          {"isCenter", isCenter},
             {"showCloseBtn", showCloseBtn}, {"clickNoCallBack", clickNoCallBack}, {"btnNoText", given(btnNoText)}};
  const char* window = isReconnectionTips ? "ReconnectionTipsWindow" : "TipsWindow";
  AppFacade::Instance().SendNotification(
      NotiConst::MENU_OPEN, std::make_shared<WinParam>(window, 1, WinParam::ACTION_OPEN, std::move(data)));
}

}  // namespace client
