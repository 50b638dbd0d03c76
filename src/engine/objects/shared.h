#pragma once
#include <concepts>
#include <memory>

#include "engine/objects/object.h"

namespace engine {

// An object without a single owner, made by `std::make_shared`. It lives as long as anybody holds it: a `shared_ptr`, a
// script, one of its pending jobs or loads, or a call that runs inside it.
class Shared : public Object, public std::enable_shared_from_this<Shared> {
 public:
  Shared() { shared_ = true; }

  bool gone() const { return gone_; }

 protected:
  // While an object is gone, every Ref to it reads empty and its callbacks are skipped. Scripts that kept the object
  // can still use it.
  void setGone(bool gone) {
    gone_ = gone;
    if (life_) life_->reachable = !gone && !ended_;
  }
};

// Data that scripts and client code both hold and change. Everybody holds it by `shared_ptr`, also another record, so
// that it can't end under anybody's hands. A copy is another record with the same contents.
class Record : public Shared {
 public:
  Record() = default;
  Record(const Record&) : Shared() {}
  Record& operator=(const Record&) { return *this; }
};

// Not inside the constructor or destructor: nobody holds the object then.
template <std::derived_from<Shared> T>
std::shared_ptr<T> share(T* object) {
  return object ? std::shared_ptr<T>(object->shared_from_this(), object) : nullptr;
}

}  // namespace engine
