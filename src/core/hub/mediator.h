#pragma once
#include <string>
#include <vector>

#include "core/hub/notifier.h"

namespace client {

// Listens to notifications for a window of the client's own.
class Mediator : public Object, public Notifier {
 public:
  explicit Mediator(std::string name) : name(std::move(name)) {}
  virtual std::vector<std::string> ListNotificationInterests() const = 0;
  virtual void HandleNotification(const Notification& notification) = 0;
  const std::string name;
};

}  // namespace client
