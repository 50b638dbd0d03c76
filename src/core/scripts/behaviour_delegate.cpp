#include "core/scripts/behaviour_delegate.h"

#include <algorithm>
#include <utility>

#include "core/application/game_manager.h"
#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/script/script_log.h"

namespace client {

std::shared_ptr<ScriptTable> BehaviourDelegate::mObject() {
  if (hasObject() || isMaking_ || DelegatType.empty()) return object_;
  object_ = nullptr;
  isTold_ = false;
  Table entries{{"mSceneObject", &node()}, {"mTransform", &node()}, {"mComponent", this}};
  for (size_t i = 0; i < std::min(Keys.size(), Values.size()); ++i) entries[Keys[i]] = Values[i];
  isMaking_ = true;  // its `New` may ask for it
  guarded(DelegatType, [&] { object_ = GameManager::Instance().CreateTable(DelegatType, entries); });
  isMaking_ = false;
  return object_;
}

void BehaviourDelegate::onEnable() {
  if (!isCreating_) tell(Event::enable);
}

void BehaviourDelegate::onStart() {
  isStarted_ = true;
  tell(Event::start);
}

void BehaviourDelegate::onFrame() {
  auto& scripts = the<LuaManager>();
  if (std::exchange(scripts_, scripts.starts()) == scripts.starts() || (hasObject() && isTold_)) return;
  tellAll();
  // Only now, as scripts may make a node first and then load its class.
  if (!DelegatType.empty() && !scripts.GetLuaTable(DelegatType)) {
    the<ScriptLog>().warning("There is no class {} for the node \"{}\"", DelegatType, node().name);
  }
}

void BehaviourDelegate::onDisable() {
  if (!isCreating_) tellLast(Event::disable);
}

void BehaviourDelegate::onDestroy() {
  tellLast(Event::destroy);
  object_ = nullptr;
}

void BehaviourDelegate::tell(Event event) {
  if (hasObject() && isTold_) return call(event);
  tellAll();
}

// New scripts hear nothing of a node that has never been theirs.
void BehaviourDelegate::tellLast(Event event) {
  if (hasObject() && isTold_) call(event);
}

// What the node has been through, perhaps before the scripts started.
void BehaviourDelegate::tellAll() {
  if (!mObject()) return;
  isTold_ = true;
  isCreating_ = true;
  call(Event::create);
  isCreating_ = false;
  if (running()) call(Event::enable);
  if (running() && isStarted_) call(Event::start);
}

void BehaviourDelegate::call(Event event) {
  the<LuaManager>().CallFunction("__InvokeSceneBehaviour", {object_, event});
}

void describe(Class<BehaviourDelegate> c) {
  c.base<Component>()
      .field<&BehaviourDelegate::DelegatType>("DelegatType")
      .field<&BehaviourDelegate::Keys>("Keys")
      .field<&BehaviourDelegate::Values>("Values")
      .property<&BehaviourDelegate::mObject>("mObject")
      .method<&BehaviourDelegate::onCreate>("onCreate")
      .method<&BehaviourDelegate::onStart>("onStart")
      .method<&BehaviourDelegate::onEnable>("onEnable")
      .method<&BehaviourDelegate::onDisable>("onDisable")
      .method<&BehaviourDelegate::onDestroy>("onDestroy");
}

}  // namespace client
