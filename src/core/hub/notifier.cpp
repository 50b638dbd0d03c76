#include "core/hub/notifier.h"

#include "core/hub/app_facade.h"

namespace client {

void Notifier::SendNotification(std::string_view name, Value body, std::string_view type) const {
  the<AppFacade>().NotifyObservers({std::string(name), std::move(body), std::string(type)});
}

}  // namespace client
