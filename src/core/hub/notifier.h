#pragma once
#include <string_view>

#include "core/hub/notification.h"

namespace client {

// Sends notifications to commands and mediators. Unlike those from `AppFacade::SendNotification`, they don't reach the
// scripts.
class Notifier {
 protected:
  void SendNotification(std::string_view name, Value body = {}, std::string_view type = {}) const;
};

}  // namespace client
