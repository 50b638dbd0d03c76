#include "core/hub/notify.h"

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/texts/lan_util.h"
#include "engine/texts/filled.h"

namespace client {

void notify(std::string_view name, Value body) { AppFacade::Instance().SendNotification(name, std::move(body)); }

void showAlertLine(int textKey, std::initializer_list<std::string_view> values) {
  notify(NotiConst::GAME_OperateAlert, filled(LanUtil::getValue(textKey), values));
}

}  // namespace client
