/*
 * Passes notifications by name to the observers in registration order, then to the scripts unless
 * they sent it themselves. Commands and mediators share one observer list per name, while proxies
 * and mediators are owned in maps by their own names.
 */
#include "core/hub/app_facade.h"

#include <utility>

#include "engine/scenes/scenes.h"

namespace client {
namespace {

// Takes a proxy or mediator out. It is freed later, as it may be running just now.
template <class T>
void retire(std::map<std::string, std::unique_ptr<T>>& all, const std::string& name) {
  // An unknown name extracts nothing, so removing it does nothing.
  auto leaving = all.extract(name);
  if (leaving) the<Scenes>().retire(std::move(leaving.mapped()));
}

}  // namespace

AppFacade& AppFacade::Instance() {
  auto& facade = the<AppFacade>();
  // The flag is set before the commands are registered, so a call of Instance() from inside the
  // registration doesn't start it again.
  if (!std::exchange(facade.initialized_, true)) facade.registerCommands(facade);
  return facade;
}

// ---- notifications

void AppFacade::SendNotification(std::string_view name, Value body, std::string_view type) {
  const Notification notification{std::string(name), std::move(body), std::string(type)};
  NotifyObservers(notification);
  tellScripts(notification.name, notification.body, {}, {});
}

void AppFacade::SendNotificationEx(std::string_view name, const Value& data, const Value& data2, const Value& data3) {
  const Notification notification{std::string(name), data, {}};
  NotifyObservers(notification);
  tellScripts(notification.name, data, data2, data3);
}

void AppFacade::SendNotificationByLua(std::string_view name, Value body) {
  NotifyObservers({std::string(name), std::move(body), {}});
}

void AppFacade::NotifyObservers(const Notification& notification) {
  auto found = observers_.find(notification.name);
  if (found == observers_.end()) return;
  // Walks a copy, so an observer removed by an earlier one is still in this round.
  for (const Observer& observer : std::vector(found->second))
    observer.answer(notification);  // they may change the list
}

// ---- who answers them

void AppFacade::registerCommand(const std::string& name, Answer command) {
  // Keeps one command per name; the new one joins the end, behind mediators already listed.
  RemoveCommand(name);
  observers_[name].push_back({std::move(command), true});
}

void AppFacade::RemoveCommand(const std::string& name) {
  std::erase_if(observers_[name], [](const Observer& observer) { return observer.isCommand; });
}

void AppFacade::RegisterProxy(std::unique_ptr<Proxy> proxy) {
  // Retires the old proxy first: assigning over it in the map would free it at once.
  RemoveProxy(proxy->name);
  proxies_[proxy->name] = std::move(proxy);
}

void AppFacade::RemoveProxy(const std::string& name) { retire(proxies_, name); }

void AppFacade::RegisterMediator(std::unique_ptr<Mediator> mediator) {
  RemoveMediator(mediator->name);
  for (const std::string& name : mediator->ListNotificationInterests()) {
    observers_[name].push_back({Answer::to<&Mediator::HandleNotification>(mediator.get()), false});
  }
  mediators_[mediator->name] = std::move(mediator);
}

void AppFacade::RemoveMediator(const std::string& name) {
  retire(mediators_, name);
  for (auto& [notification, observers] : observers_) {
    // Observers don't record whose they are, so the sweep covers all names and drops those whose
    // answer is empty.
    std::erase_if(observers, [](const Observer& observer) { return !observer.answer; });
  }
}

// ---- managers

Node& AppFacade::AppGameManager() {
  if (!root_) {
    // Takes over a node that a scene already has under this name before making one.
    Node* found = the<Scenes>().find("GameManager");
    root_ = found ? found : &the<Scenes>().make("GameManager");
    root_->surviveSceneLoads();
  }
  return *root_;
}

}  // namespace client
