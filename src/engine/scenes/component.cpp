/*
 * Decides when a component's client code is called. refresh() compares the switches of component
 * and node with what the component was last told, and makes the calls that are due. destroy()
 * hands ownership to a waiting list in Scenes, and lastCalls() makes the final calls. Routines and
 * delayed calls are kept in Scenes too, marked with their owner.
 */
#include "engine/scenes/component.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/objects/class_name.h"
#include "engine/scenes/scenes.h"

namespace engine {

void Component::setEnabled(bool enabled) {
  enabled_ = enabled;
  refresh();
}

void Component::refresh() {
  if (asked_) return;
  if (node_->activeInHierarchy() && !created_) {
    // Set before the call, so that a refresh from within onCreate does not create it again.
    created_ = true;
    call<&Component::onCreate>("onCreate");
  }
  // Asks for asked_ once more, because onCreate may have destroyed this component.
  bool shouldRun = enabled_ && node_->activeInHierarchy() && !asked_;
  if (shouldRun == running_) return;
  running_ = shouldRun;
  if (!running_) return call<&Component::onDisable>("onDisable");
  if (!started_) the<Scenes>().toStart_.push_back(this);
  call<&Component::onEnable>("onEnable");
}

void Component::destroy() {
  if (asked_) return;
  asked_ = true;
  end();
  auto& all = node_->components_;
  auto place = std::find_if(all.begin(), all.end(), [&](auto& component) { return component.get() == this; });
  // Ownership moves out before the emptied slot is erased, so the component outlives this call.
  the<Scenes>().endingComponents_.push_back(std::move(*place));
  all.erase(place);
}

void Component::destroyNow() {
  destroy();
  auto& waiting = the<Scenes>().endingComponents_;
  // From the end, where it usually stands.
  auto place = std::find_if(waiting.rbegin(), waiting.rend(), [&](auto& component) { return component.get() == this; });
  if (place == waiting.rend()) return;  // its last calls are running, or come with its node's
  the<Scenes>().endedComponents_.push_back(std::move(*place));
  // The base of a reverse iterator lies one behind its element, hence the next(): for the last of
  // three, it gives index 2.
  waiting.erase(std::next(place).base());
  lastCalls();
}

void Component::lastCalls() {
  setReachable(true);
  disableForGood();
  if (created_) call<&Component::onDestroy>("onDestroy");
  end();
}

void Component::disableForGood() {
  // Cleared before the call, so that onDisable does not come twice.
  if (std::exchange(running_, false)) call<&Component::onDisable>("onDisable");
}

void Component::logFailure(const char* place, const std::exception& failure) const {
  engine::logFailure(fmt::format("{} of {} on \"{}\"", place, className(*this), node_->name), failure);
}

Ref<RunningRoutine> Component::run(Routine routine) {
  // Nothing is left to run across frames: a failure is logged, and the caller gets null.
  if (routine.done()) {
    callGuarded("A routine", [&] { routine.rethrow(); });
    return nullptr;
  }
  auto running = std::make_unique<RunningRoutine>(std::move(routine));
  Ref<RunningRoutine> ref = running.get();
  the<Scenes>().routines_.push_back({this, std::move(running)});
  return ref;
}

void Component::callLater(Callback<void()> callback, double delay, double period) {
  // Drops an earlier wait for the same callback. At game time 10, a delay of 2 makes the new one
  // due at 12.
  cancelCall(callback);
  the<Scenes>().laterCalls_.push_back({this, std::move(callback), the<Time>().game + delay, period});
}

void Component::cancelCall(const Callback<void()>& callback) {
  for (auto& call : the<Scenes>().laterCalls_) {
    // Emptied in place, so the list keeps its length and order.
    if (call.owner == this && call.callback == callback) call.callback = nullptr;
  }
}

void Component::cancelCalls() {
  for (auto& call : the<Scenes>().laterCalls_) {
    if (call.owner == this) call.callback = nullptr;
  }
}

bool Component::isWaiting(const Callback<void()>& callback) const {
  auto& calls = the<Scenes>().laterCalls_;
  return std::any_of(calls.begin(), calls.end(),
                     [&](auto& call) { return call.owner == this && call.callback == callback; });
}

void describe(Class<Component> c) {
  c.property<&Component::node>("node")
      .property<&Component::enabled, &Component::setEnabled>("enabled")
      .method<[](Component& self, Callback<void()> callback, double delay) { self.callLater(callback, delay); },
              &Component::callLater>("callLater")
      .method<&Component::cancelCall>("cancelCall")
      .method<&Component::destroy>("destroy")
      .method<&Component::destroyNow>("destroyNow");
}

}  // namespace engine
