#pragma once
#include <concepts>
#include <exception>
#include <memory>

#include "engine/objects/callback.h"
#include "engine/objects/object.h"
#include "engine/scenes/routine.h"

namespace engine {

template <class T>
class Class;
class Component;
class Node;

// Which components go first in a fixed step; with the same order, those that were created first. A component class
// states its order by `static constexpr StepOrder stepOrder`.
enum class StepOrder { packets, timers, others };

// What the engine knows of a component class: how to make one and which calls it answers, so that nobody is asked in
// vain on every frame.
struct ComponentType {
  std::unique_ptr<Component> (*make)();
  bool steps, frames, lateFrames;
  StepOrder order;
};

// Behaviour of a node, and the place where client code is called. The calls come in the order in which they stand
// here. On a node that is switched off they begin when it is first switched on.
class Component : public Object {
 public:
  virtual void onCreate() {}  // inside the call that adds it
  virtual void onEnable() {}  // each time that the component and its node are both switched on
  virtual void onStart() {}   // once, before its first step
  virtual void onFixedStep() {}
  virtual void onFrame() {}
  virtual void onLateFrame() {}
  virtual void onFocus(bool) {}  // the application got or lost the focus
  virtual void onPause(bool) {}
  virtual void onQuit() {}          // the application ends; everything still works
  virtual void onParentChange() {}  // its node, or one above it, has got another parent
  virtual void onDisable() {}
  virtual void onDestroy() {}  // at the end of the frame in which it was asked to end

  Node& node() const { return *node_; }
  bool created() const { return created_; }
  bool started() const { return started_; }
  bool enabled() const { return enabled_; }
  void setEnabled(bool enabled);
  bool running() const { return running_ && !ended(); }  // enabled, on a node that is on

  // Ends the component for everyone at once; its last calls come at the end of the frame, or inside destroyNow.
  void destroy();
  void destroyNow();

  // Runs a routine across frames; it ends with this component.
  Ref<RunningRoutine> run(Routine routine);

  // Calls later, in game time: after `delay`, then every `period` unless that is 0. Calling again for the same
  // callback starts anew.
  void callLater(Callback<void()> callback, double delay, double period = 0);
  void cancelCall(const Callback<void()>& callback);
  void cancelCalls();
  bool isWaiting(const Callback<void()>& callback) const;

 private:
  friend class Node;
  friend class Scenes;
  void refresh();  // makes the calls that follow from the switches of the component and its node
  void disableForGood();
  void lastCalls();

  // Runs client code: what it throws is logged, and the engine goes on.
  template <class Work>
  void callGuarded(const char* place, Work&& work) {
    try {
      work();
    } catch (const std::exception& failure) {
      logFailure(place, failure);
    }
  }
  template <auto Method>
  void call(const char* place) {
    callGuarded(place, [&] { (this->*Method)(); });
  }
  void logFailure(const char* place, const std::exception& failure) const;

  Node* node_ = nullptr;
  bool asked_ = false;  // whether its end has been asked for
  bool enabled_ = true;
  bool created_ = false;
  bool running_ = false;
  bool started_ = false;
};

void describe(Class<Component> c);

template <class T>
const ComponentType& componentType() {
  // A member that no class below Component overrides keeps Component's own type.
  static constexpr bool steps = !std::same_as<decltype(&T::onFixedStep), void (Component::*)()>;
  static constexpr bool frames = !std::same_as<decltype(&T::onFrame), void (Component::*)()>;
  static constexpr bool lateFrames = !std::same_as<decltype(&T::onLateFrame), void (Component::*)()>;
  static constexpr StepOrder order = [] {
    if constexpr (requires { T::stepOrder; }) return T::stepOrder;
    return StepOrder::others;
  }();
  static const ComponentType type{[]() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, steps, frames,
                                  lateFrames, order};
  return type;
}

}  // namespace engine
