#include "world/fps_control.h"

#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/scripts/lua_util.h"
#include "engine/clock.h"
#include "records/role/setting_data.h"

namespace client {

void FpsControl::onStart() {
  measureAnew();
  low_.begin = middle_.begin = measuredSince_;
}

void FpsControl::measureAnew() {
  measuredSince_ = the<Clock>().seconds();
  frames_ = 0;
}

void FpsControl::onFrame() {
  const auto& settings = the<SettingData>();
  if (settings.isFluency || !settings.isAutoAdjustExpress) return measureAnew();
  ++frames_;
  const double now = the<Clock>().seconds(), passed = now - measuredSince_;
  if (passed <= 1) return;

  auto& global = the<GlobalVar>();
  global.fps = int(frames_ / passed);
  measureAnew();
  if (global.fps < global.LESS_FPS) {
    ++low_.count;
  } else if (global.fps < global.MIDDLE_FPS) {
    ++middle_.count;
  } else {
    return;
  }
  if (low_.endsSlow(now)) return askForLess(2);
  if (middle_.endsSlow(now)) askForLess(1);
}

bool FpsControl::Window::endsSlow(double now) {
  if (now - begin <= seconds) return false;
  begin = now;
  return std::exchange(count, 0) >= tooMany;
}

void FpsControl::askForLess(int level) {
  the<LuaUtil>().DispatchNotify("AutoAdjustExpress", level, {}, {});
  const auto& settings = the<SettingData>();
  if (settings.isShieldEffect && settings.isShieldAppearance) return;  // nothing is left to hide
  AppFacade::Instance().SendNotification(NotiConst::SHOW_ICON, Table{{"iconType", 3}, {"state", 3}});
}

}  // namespace client
