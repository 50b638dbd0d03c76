/*
 * Looks up the text for a key, fills in the values and sends the line out as a GAME_OperateAlert
 * notification.
 */
#include "core/hub/alert_line.h"

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/texts/lan_util.h"
#include "engine/texts/filled.h"

namespace client {

void showAlertLine(int textKey, std::initializer_list<std::string_view> values) {
  AppFacade::Instance().SendNotification(NotiConst::GAME_OperateAlert, filled(LanUtil::getValue(textKey), values));
}

}  // namespace client
