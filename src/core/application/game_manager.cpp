#include "core/application/game_manager.h"

#include <utility>

#include "core/hub/app_facade.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/class.h"

namespace client {
namespace {
constexpr const char* orientationNames[] = {"Portrait", "PortraitUpsideDown", "LandscapeLeft", "LandscapeRight"};
}

GameManager& GameManager::Instance() { return AppFacade::Instance().AddManager<GameManager>(); }

void GameManager::onFixedStep() {
  the<FrameTimerManager>().frameHandle();
  if (!checkOrientation || orientation == the<Application>().orientation) return;
  orientation = the<Application>().orientation;
  CallFunction("PanelManager.OnOrientationChange", {orientationNames[int(orientation)]});
}

void GameManager::onFocus(bool focused) {
  if (std::exchange(isFocus_, focused) != focused) CallFunction("Game.OnApplicationFocus", {focused});
}

void GameManager::onPause(bool paused) {
  if (std::exchange(isPause_, paused) != paused) CallFunction("Game.OnApplicationPause", {paused});
}

void GameManager::onDestroy() { CallFunction("Game.OnDestroy", {}); }

void describe(Class<GameManager> c) {
  c.classProperty<&GameManager::Instance>("Instance").field<&GameManager::checkOrientation>("checkOrientation");
}

}  // namespace client
