#pragma once
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/objects/object.h"

namespace engine {

template <class Signature>
class Callback;

// A function to call later, as a value. Two callbacks to the same method of the same object are equal, so that a job or
// a listener can be found again. A callback whose object has ended is no longer called and returns a default result.
//
//   Callback<void()>::to<&Hero::walk>(this)   a method
//   Callback<void()>::to<&tick>()             a free function
//   Callback<void()>([count] { … })           a closure, equal only to its own copies
//   Callback<void()>(this, [this] { … })      a closure that ends with its object
template <class Result, class... Args>
class Callback<Result(Args...)> {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <auto Method, class T>
  static Callback to(T* target) {
    auto* self = asOwnerOf(Method, target);
    using Owner = std::remove_pointer_t<decltype(self)>;
    Callback callback;
    callback.target_ = target;
    callback.self_ = self;
    callback.call_ = [](void* self, Args... args) -> Result {
      return (static_cast<Owner*>(self)->*Method)(std::forward<Args>(args)...);
    };
    // A pointer to a method begins with its address, or with its place in the table of virtual methods: that is the
    // same for the base's method and for each override.
    auto method = Method;
    std::memcpy(&callback.key_, &method, sizeof callback.key_);
    return callback;
  }
  template <auto Function>
  static Callback to() {
    Callback callback;
    callback.call_ = [](void*, Args... args) -> Result { return Function(std::forward<Args>(args)...); };
    callback.key_ = reinterpret_cast<uintptr_t>(callback.call_);
    return callback;
  }

  template <class Closure>
  requires(!std::is_same_v<std::decay_t<Closure>, Callback> && std::is_invocable_r_v<Result, Closure&, Args...>)
      Callback(Closure closure)
      : Callback(std::make_shared<Closure>(std::move(closure))) {}
  template <class Closure>
  requires std::is_invocable_r_v<Result, Closure&, Args...> Callback(Object* target, Closure closure)
      : Callback(std::move(closure)) {
    target_ = target;
  }
  // Shared closures: callbacks made from the same one are equal.
  template <class Closure>
  requires std::is_invocable_r_v<Result, Closure&, Args...> Callback(std::shared_ptr<Closure> closure) {
    self_ = closure.get();
    closure_ = std::move(closure);
    call_ = [](void* self, Args... args) -> Result {
      auto& closure = *static_cast<Closure*>(self);
      if constexpr (std::is_void_v<Result>) {
        closure(std::forward<Args>(args)...);
      } else {
        return closure(std::forward<Args>(args)...);
      }
    };
  }

  template <class Closure>
  requires std::is_invocable_r_v<Result, Closure&, Args...> Callback(Object* target, std::shared_ptr<Closure> closure)
      : Callback(std::move(closure)) {
    target_ = target;
  }

  bool given() const { return call_; }  // also when its object has ended
  bool alive() const { return call_ && (!target_.given() || target_); }
  explicit operator bool() const { return alive(); }
  const Ref<Object>& target() const { return target_; }

  // An equal callback that keeps a `Shared` object alive: for those who hold its pending jobs and loads.
  Callback keeping() const {
    Callback copy = *this;
    if (auto object = keptTarget()) {
      copy.closure_ = closure_ ? std::make_shared<std::pair<Held, Held>>(closure_, std::move(object)) : Held(object);
    }
    return copy;
  }

  // The call may replace this very callback, or let go of its object.
  Result operator()(Args... args) const {
    if (!alive()) return Result();
    Held closure = closure_, object = keptTarget();
    return call_(self_, std::forward<Args>(args)...);
  }

  friend bool operator==(const Callback& a, const Callback& b) {
    return a.target_.same(b.target_) && a.self_ == b.self_ && a.key_ == b.key_;
  }
  size_t hash() const { return std::hash<const void*>()(self_) * 31 + key_; }

 private:
  using Held = std::shared_ptr<void>;

  template <class Member, class Owner, class T>
  static Owner* asOwnerOf(Member Owner::*, T* object) {
    return object;
  }
  std::shared_ptr<Object> keptTarget() const { return target_ ? target_.get()->keep() : nullptr; }

  Ref<Object> target_;
  Held closure_;
  uintptr_t key_ = 0;  // which method or function; a closure is known by `self_`
  void* self_ = nullptr;
  Result (*call_)(void*, Args...) = nullptr;
};

}  // namespace engine

template <class Signature>
struct std::hash<engine::Callback<Signature>> {
  size_t operator()(const engine::Callback<Signature>& callback) const { return callback.hash(); }
};
