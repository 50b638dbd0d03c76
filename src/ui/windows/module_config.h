#pragma once
#include <map>
#include <set>
#include <string>

#include "engine/objects/services.h"
#include "engine/values/value.h"
#include "ui/windows/popup.h"

namespace client {

// Knows which windows are open, and how to make those that client code builds.
class ModuleConfig : public Object {
 public:
  static ModuleConfig& getInstance() { return the<ModuleConfig>(); }
  ModuleConfig();

  // The notification "menuOpen" opens a window of the class `T` by this name from now on.
  template <std::derived_from<Popup> T>
  void addWindow(const std::string& name) {
    makers_[name] = {&componentType<T>(), className(typeid(T))};
  }
  const ComponentType* GetModuleType(const std::string& moduleName) const;  // none for windows of the scripts

  Popup* getModule(const std::string& name) const;  // a built window, shown or hidden
  // What scripts get from `getModule`: the window, or the name of its class until it is built.
  Value windowOrClass(const std::string& name) const;
  bool isOpenModule(const std::string& name) const { return getModule(name); }
  void removeModule(const std::string& name) { moduleDic.erase(name); }
  void reset() { moduleDic.clear(); }
  bool isShowing(const std::string& name) const;
  void OpenOrCloseLuaWin(const std::string& winName, bool isOpen);  // the scripts say which of theirs are open

  std::map<std::string, Value> moduleDic;  // the built windows, and whatever the scripts put beside them

 private:
  struct Maker {
    const ComponentType* type;
    std::string className;
  };
  std::map<std::string, Maker> makers_;
  std::set<std::string> luaDic_;
};
void describe(Class<ModuleConfig> c);

}  // namespace client
