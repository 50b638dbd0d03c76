/*
 * Answers by name which windows are built or showing and which type makes them. Built windows come
 * from `moduleDic`, which `Popup::onPlaced` fills; windows of the scripts are only names in a set
 * that the scripts report to.
 */
#include "ui/windows/module_config.h"

#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"

namespace client {

ModuleConfig::ModuleConfig() {
  // Once the scripts have ended their windows can't be reported closed, so `isShowing` would go on
  // answering true for them.
  the<LuaManager>().afterEnd += Callback<void()>(this, [this] { luaDic_.clear(); });
}

const ComponentType* ModuleConfig::GetModuleType(const std::string& moduleName) const {
  auto found = makers_.find(moduleName);
  return found == makers_.end() ? nullptr : found->second.type;
}

Popup* ModuleConfig::getModule(const std::string& name) const {
  auto found = moduleDic.find(name);
  return found == moduleDic.end() ? nullptr : found->second.get<Popup>();
}

Value ModuleConfig::windowOrClass(const std::string& name) const {
  // An entry that holds nothing counts as not built, so the lookup goes on to the class name. An
  // unknown name gives an empty value.
  if (auto open = moduleDic.find(name); open != moduleDic.end() && !open->second.isNone()) return open->second;
  auto found = makers_.find(name);
  return found == makers_.end() ? Value() : found->second.className;
}

bool ModuleConfig::isShowing(const std::string& name) const {
  // A name the scripts reported wins, whatever the state of a built window of that name.
  if (luaDic_.contains(name)) return true;
  const Popup* window = getModule(name);
  return window && window->isShow();
}

void ModuleConfig::OpenOrCloseLuaWin(const std::string& winName, bool isOpen) {
  if (isOpen) {
    luaDic_.insert(winName);
  } else {
    luaDic_.erase(winName);
  }
}

void describe(Class<ModuleConfig> c) {
  c.classMethod<&ModuleConfig::getInstance>("getInstance")
      .method<&ModuleConfig::windowOrClass>("getModule")
      .method<&ModuleConfig::isOpenModule>("isOpenModule")
      .method<&ModuleConfig::removeModule>("removeModule")
      .method<&ModuleConfig::reset>("reset")
      .method<&ModuleConfig::isShowing>("isShowing")
      .method<&ModuleConfig::OpenOrCloseLuaWin>("OpenOrCloseLuaWin")
      .field<&ModuleConfig::moduleDic>("moduleDic");
}

}  // namespace client
