/*
 * Gives a window its life on a panel: `show` and `close` go through `PopupUtil`, which calls back
 * `onPlaced` and `onLeft`. The other methods set the depth, render queue, scale and position of
 * the parent node's panel.
 */
#include "ui/windows/popup.h"

#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/tween/tweens.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup_util.h"

namespace client {
namespace {
// Shared by all windows; 0 means that none has been fitted yet.
struct LastScale {
  float value = 0;
};
}  // namespace

void Popup::show() {
  if (isShow_) return;
  // Set before the notification, so that a nested call of `show` returns at once. It is taken back
  // if the window has ended or gets no place.
  isShow_ = true;
  AppFacade::Instance().SendNotification("hideTaskTishi", false);
  if (ended() || !the<PopupUtil>().show(&node(), layer)) isShow_ = false;
}

void Popup::close() {
  if (!ended()) the<PopupUtil>().close(&node(), isDispose, layer);
}

void Popup::onPlaced() {
  isShow_ = true;
  FrameTimerManager::frames().add(2, 1, Tick::to<&Popup::changez>(this));
  ModuleConfig::getInstance().moduleDic[node().name] = this;
}

void Popup::onLeft() {
  isShow_ = false;
  // The panel may go to another window, which a pending `changez` would move.
  FrameTimerManager::frames().remove(Tick::to<&Popup::changez>(this));
}

void Popup::onDisposeFinish() {
  // Stops the panel's movement before the window closes.
  if (getParent()) the<Tweens>().kill(*getParent());
  close();
}

// ---- its panel

void Popup::fitToScreen() {
  if (!getParent()) return;
  resetParentScale();
  if (!isScale) return;
  auto& global = the<GlobalVar>();
  // Only an exact match of both sides keeps scale 1; a window one unit narrower gets `winScale`.
  const bool fillsScreen = float(w_) == global.fullScreenWidth && float(h_) == global.fullScreenHeight;
  const float scale = fillsScreen ? 1 : global.winScale;
  the<LastScale>().value = scale;
  getParent()->setScale(glm::vec3(scale));
}

float Popup::Scale() const {
  const float last = the<LastScale>().value;
  return last != 0 ? last : the<GlobalVar>().winScale;
}

void Popup::setParentDepth(int depth) {
  if (!panel()) return;
  panel()->setDepth(depth);
  panel()->sortingOrder = depth;
  // One number serves three orders: a depth of 3500 also starts the render queue at 3500.
  panel()->startingRenderQueue = depth;
  panel()->queue = Panel::Queue::startAt;
}

int Popup::getParentDepth() const { return panel() ? panel()->depth() : 0; }

int Popup::getDepth() const {
  auto* own = node().get<Panel>();
  return own ? own->depth() : 0;
}

void Popup::setPanelLocation(glm::vec3 v) {
  if (getParent()) getParent()->setPosition(v);
}

void Popup::resetParentScale() {
  if (!getParent()) return;
  getParent()->setScale({1, 1, 1});
  getParent()->setPosition({0, 0, 0});
}

void Popup::resetReaderQ() {
  if (panel()) panel()->queue = Panel::Queue::automatic;
  setPanelLocation({0, 0, 0});
}

void Popup::updateReaderQ(int d) {
  if (!panel()) return;
  panel()->queue = Panel::Queue::startAt;
  panel()->startingRenderQueue = d;
  setPanelLocation({0, 0, -100});
}

}  // namespace client
