#pragma once
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/hub/mediator.h"
#include "core/hub/noti_const.h"
#include "core/hub/proxy.h"
#include "engine/objects/callback.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/texts/string_map.h"

namespace client {

// The notification hub: the command registered for a name runs, mediators interested in it are told, then the scripts.
// It also keeps the client's managers, as components of one node that outlives the scenes.
class AppFacade {
 public:
  static AppFacade& Instance();
  // The next use registers the client's commands anew. Whatever is registered stays.
  void reset() { initialized_ = false; }

  // ---- notifications

  void SendNotification(std::string_view name, Value body = {}, std::string_view type = {});
  // A command gets the first value only, the scripts get all three.
  void SendNotificationEx(std::string_view name, const Value& data, const Value& data2, const Value& data3);
  // For a notification from the scripts, which don't get it back.
  void SendNotificationByLua(std::string_view name, Value body);
  void NotifyObservers(const Notification& notification);
  void StartUp() { SendNotification(NotiConst::START_UP); }

  // ---- who answers notifications; each registration replaces an earlier one of the same name

  // A command is a class with `void Execute(const Notification&)`. Each notification gets a new object.
  template <class Command>
  void RegisterCommand(const std::string& name) {
    registerCommand(name, Answer::to<&execute<Command>>());
  }
  template <class Command>
  void registerMultiCommand(std::initializer_list<const char*> names) {
    for (const char* name : names) RegisterCommand<Command>(name);
  }
  void RemoveCommand(const std::string& name);
  void removeMultiCommand(std::initializer_list<const char*> names) {
    for (const char* name : names) RemoveCommand(name);
  }

  void RegisterProxy(std::unique_ptr<Proxy> proxy);
  void RemoveProxy(const std::string& name);
  template <class T>  // null when there is no such proxy
  T* RetrieveProxy() const {
    auto found = proxies_.find(T::NAME);
    return found == proxies_.end() ? nullptr : dynamic_cast<T*>(found->second.get());
  }

  void RegisterMediator(std::unique_ptr<Mediator> mediator);
  void RemoveMediator(const std::string& name);

  // ---- managers

  Node& AppGameManager();
  template <class T>
  T& AddManager() {
    return AppGameManager().getOrAdd<T>();
  }
  template <class T>
  T* GetManager() {
    return AppGameManager().get<T>();
  }
  template <class T>
  void RemoveManager() {
    if (T* manager = GetManager<T>()) manager->destroyNow();
  }

  // ---- hooks for higher rooms, which set them before the facade's first use

  Callback<void(AppFacade&)> registerCommands;  // registers all commands of the client
  using Mirror = Callback<void(std::string_view name, const Value& data, const Value& data2, const Value& data3)>;
  Mirror tellScripts;

 private:
  using Answer = Callback<void(const Notification&)>;
  struct Observer {
    Answer answer;
    bool isCommand;
  };
  template <class Command>
  static void execute(const Notification& notification) {
    Command().Execute(notification);
  }
  void registerCommand(const std::string& name, Answer command);

  bool initialized_ = false;
  StringMap<std::vector<Observer>> observers_;  // in order of registration
  std::map<std::string, std::unique_ptr<Proxy>> proxies_;
  std::map<std::string, std::unique_ptr<Mediator>> mediators_;
  Ref<Node> root_;
};

}  // namespace client
