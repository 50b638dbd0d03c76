/*
 * Runs the scripts' life from start to end and passes turns of the screen, focus and pause on to
 * them through CallFunction. Init and Reload do nothing while the script manager is busy except
 * set reloadAsked_. The callback that onCreate hands to Arrivals reads that flag and tries again.
 */
#include "core/application/game_manager.h"

#include <utility>

#include "core/environment/resource_common.h"
#include "core/hub/app_facade.h"
#include "core/scripts/lua_loader.h"
#include "core/scripts/lua_manager.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/classes/class.h"
#include "engine/clock.h"
#include "engine/frame/arrivals.h"
#include "engine/log.h"
#include "engine/values/value.h"

namespace client {
namespace {
constexpr const char* orientationNames[] = {"Portrait", "PortraitUpsideDown", "LandscapeLeft", "LandscapeRight"};
}

GameManager& GameManager::Instance() { return AppFacade::Instance().AddManager<GameManager>(); }

void GameManager::onCreate() { the<Arrivals>().add(Callback<void()>::to<&GameManager::reloadIfAsked>(this)); }

// ---- the scripts

void GameManager::Init() {
  auto& scripts = the<LuaManager>();
  // A start that comes while the scripts are busy is made up for by a whole Reload, not just by
  // another Init.
  reloadAsked_ = scripts.isBusy();
  if (reloadAsked_) return;
  scripts.Start();
  orientation = the<Application>().orientation;
}

void GameManager::Reload() {
  auto& scripts = the<LuaManager>();
  reloadAsked_ = scripts.isBusy();
  if (reloadAsked_) return;
  double start = the<Clock>().seconds();
  logInfo("删除管理类");
  scripts.Destroy();
  // Packages are renewed between Destroy and Init, so the old scripts have ended and the new ones
  // load from the renewed packages.
  if (auto& renew = the<LuaLoader>().renewPackages) renew();
  logInfo("重新加载管理类");
  Init();
  logInfo("重新启动完成的消耗时间 => {}", int64_t((the<Clock>().seconds() - start) * 1000));
}

void GameManager::reloadIfAsked() {
  if (reloadAsked_) Reload();
}

std::shared_ptr<ScriptTable> GameManager::CreateTable(const std::string& className, const Table& entries) {
  auto& scripts = the<LuaManager>();
  if (!scripts.GetLuaTable(className)) return nullptr;
  auto made = scripts.CallModuleFunction(className, "New");
  auto object = made && !made->empty() ? made->front().share<ScriptTable>() : nullptr;
  if (!object) return nullptr;
  // The entries are set after "New" has run, so they replace what it set under the same keys, and
  // "New" can't see them.
  for (auto& [key, value] : entries) object->set(key, value);
  return object;
}

// ---- what happens to the application

void GameManager::onFixedStep() {
  the<FrameTimerManager>().frameHandle();
  // While checkOrientation is off, the stored orientation stays as it was. A turn made meanwhile
  // is reported on the first step after it is switched on.
  if (!checkOrientation || orientation == the<Application>().orientation) return;
  orientation = the<Application>().orientation;
  // The enum's number picks the name, so orientationNames must keep the order of Orientation.
  CallFunction("PanelManager.OnOrientationChange", {orientationNames[int(orientation)]});
}

void GameManager::onFocus(bool focused) {
  // The new state is stored before the call, and a repeated one is not reported: isFocus_ starts
  // as true, so a first onFocus(true) calls nothing.
  if (std::exchange(isFocus_, focused) != focused) CallFunction("Game.OnApplicationFocus", {focused});
}

void GameManager::onPause(bool paused) {
  if (std::exchange(isPause_, paused) != paused) CallFunction("Game.OnApplicationPause", {paused});
}

// The scripts hear of the end when the resources are gone.
void GameManager::onDestroy() {
  if (auto& close = the<LuaLoader>().closePackages) guarded("The end of the resources", close);
  CallFunction("Game.OnDestroy", {});
}

void describe(Class<GameManager> c) {
  c.base<Component>()
      .classProperty<&GameManager::Instance>("Instance")
      .field<&GameManager::checkOrientation>("checkOrientation")
      .method<&GameManager::Init>("Init")
      .method<&GameManager::Reload>("Reload")
      .method<&GameManager::CreateTable>("CreateTable")
      .method<[](GameManager&, const std::string& path) { return the<ResourceCommon>().GetResRootPath(path); }>(
          "GetResRootPath");
}

}  // namespace client
