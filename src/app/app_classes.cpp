/*
 * Gives the scripts what needs the application layer: `SDKInterface` as a class of its own, and
 * clipboard, login and scene changes as further methods of `LuaUtil` and `GameManager`.
 */
#include "app/app_classes.h"

#include "app/phone/sdk_interface.h"
#include "app/world_entry.h"
#include "core/application/game_manager.h"
#include "core/environment/runtime_environment.h"
#include "core/environment/sdk_platform.h"
#include "core/hub/alert_line.h"
#include "core/scripts/lua_util.h"
#include "engine/classes/classes.h"

namespace client {
namespace {

void CopyToClipboard(const std::string& text) {
  SDKInterface::Instance().copyToClipboard(text);
  showAlertLine(110570);  // "copied"
}

bool LoginSDK() {  // whether the platform has a login of its own
  if (the<SDKPlatform>().CUR_PLATFORM == SDKPlatformType::nosdk) return false;
  // Cleared first, so that no earlier user's id stands there while the new login runs.
  the<RuntimeEnvironment>().userID.clear();
  SDKInterface::Instance().Login();
  return true;
}

void describePhone(Class<LuaUtil> c) {
  c.classMethod<&CopyToClipboard>("CopyToClipboard").classMethod<&LoginSDK>("LoginSDK");
}

void describeWorldEntry(Class<GameManager> c) {
  // The `GameManager` is only the name under which scripts find these two; the work is done by
  // `WorldEntry`.
  c.method<[](GameManager&) { the<WorldEntry>().EnterScene(); }>("EnterScene")
      .method<[](GameManager&) { the<WorldEntry>().ExitScene(); }>("ExitScene");
}

}  // namespace

void addAppClasses() {
  auto& classes = the<Classes>();
  classes.add<SDKInterface>();
  classes.extend<LuaUtil, &describePhone>();
  classes.extend<GameManager, &describeWorldEntry>();
}

}  // namespace client
