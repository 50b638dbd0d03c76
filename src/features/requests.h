#pragma once
#include <span>
#include <string>
#include <string_view>

#include "core/hub/alert_line.h"
#include "core/hub/app_facade.h"
#include "net/network_manager.h"

namespace client {

// The body of a notification that asks for a request. Each kind throws `std::invalid_argument` for what it doesn't
// take.
class Body {
 public:
  Body(Value value) : value_(std::move(value)) {}

  // Take any value whose text says such a number or flag.
  int integerText() const;
  int64_t longText() const;
  bool flagText() const;  // "true" or "false", in any letter case
  // Take only a value of their own kind; a whole number serves as an integer when it fits.
  int integer() const;
  int64_t longInteger() const;
  bool flag() const;
  std::string text() const;
  glm::vec2 point() const;

  int number() const;  // rounded, halves to even; also from a text; none is 0

  bool isText() const { return value_.kind() == Value::Kind::text; }
  Body operator[](int index) const;        // of a list, from 0
  Body operator[](const char* key) const;  // of a table
  const Value& value() const { return value_; }

 private:
  Body present(Value entry, std::string_view name) const;

  Value value_;
};

// Runs work on what a script or the player has given. Input of the wrong kind ends the work with a line in the log.
void withInput(std::string_view place, const Callback<void()>& work);

// One line of a feature's table: the notification, and the request that it becomes.
struct Request {
  const char* name;
  void (*send)(const Body& body);
};
template <int id>
void withoutBody(const Body&) {
  sendRequest(BaseCmd{id});
}

// Answers the notifications in the `requests()` of a proxy, once the proxy is registered.
template <class FeatureProxy>
struct FeatureCommand {
  static void registerIn(AppFacade& facade) {
    for (const Request& request : FeatureProxy::requests()) facade.RegisterCommand<FeatureCommand>(request.name);
  }
  void Execute(const Notification& notification) {
    if (!AppFacade::Instance().RetrieveProxy<FeatureProxy>()) return;
    for (const Request& request : FeatureProxy::requests()) {
      if (notification.name == request.name) return withInput(request.name, [&] { request.send(notification.body); });
    }
  }
};

// ---- what handlers do with the answers

void openWindow(const char* name, int tab, Value data = {});
void closeWindow(const char* name, int tab);

}  // namespace client
