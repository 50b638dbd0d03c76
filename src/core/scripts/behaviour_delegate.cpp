#include "core/scripts/behaviour_delegate.h"

#include <algorithm>

#include "core/application/game_manager.h"
#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"
#include "engine/scenes/node.h"

namespace client {

std::shared_ptr<ScriptTable> BehaviourDelegate::mObject() {
  bool isMade = object_ && !object_->ended();
  if (isMade || DelegatType.empty()) return object_;
  isCreated_ = false;
  Table entries{{"mSceneObject", &node()}, {"mTransform", &node()}, {"mComponent", this}};
  for (size_t i = 0; i < std::min(Keys.size(), Values.size()); ++i) entries[Keys[i]] = Values[i];
  return object_ = GameManager::Instance().CreateTable(DelegatType, entries);
}

void BehaviourDelegate::tell(Event event) {
  if (!mObject()) return;
  auto call = [&](Event each) { the<LuaManager>().CallFunction("__InvokeSceneBehaviour", {object_, each}); };
  // The scripts may have started, or started anew, since the node was created.
  if (!std::exchange(isCreated_, true)) call(Event::create);
  if (event != Event::create) call(event);
}

void BehaviourDelegate::onDestroy() {
  if (object_ && !object_->ended()) tell(Event::destroy);
  object_ = nullptr;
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
