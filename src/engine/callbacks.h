#pragma once
#include <string_view>
#include <utility>
#include <vector>

#include "engine/log.h"
#include "engine/objects/callback.h"

namespace engine {

// Several callbacks as one value, called in the order in which they were added.
//
//   listener.onClick = handler;    // instead of all that were there
//   listener.onClick += handler;   // after them
template <class... Args>
class Callbacks {
 public:
  using One = Callback<void(Args...)>;

  Callbacks() = default;
  Callbacks(std::nullptr_t) {}
  Callbacks(One callback) {
    if (callback.given()) all_.push_back(std::move(callback));
  }
  template <class Closure>
  requires(!std::same_as<std::decay_t<Closure>, Callbacks> && std::constructible_from<One, Closure>)
      Callbacks(Closure closure)
      : Callbacks(One(std::move(closure))) {}

  Callbacks& operator+=(const Callbacks& others) {
    for (auto& callback : std::vector(others.all_)) all_.push_back(callback);
    return *this;
  }
  Callbacks& operator-=(const One& callback) {
    std::erase(all_, callback);
    return *this;
  }
  explicit operator bool() const {
    for (auto& callback : all_) {
      if (callback) return true;
    }
    return false;
  }

  // A single callback that calls all of these.
  One asOne() const {
    if (all_.size() < 2) return all_.empty() ? One() : all_.front();
    return One([all = *this](Args... args) { all.call("One of several callbacks", args...); });
  }

  // Calls all, each behind a boundary of its own. The callbacks may change this list, or end its owner.
  void call(std::string_view place, Args... args) const {
    for (auto& callback : std::vector(all_)) guarded(place, [&] { callback(args...); });
  }

 private:
  std::vector<One> all_;
};

}  // namespace engine
