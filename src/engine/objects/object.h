#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>

namespace engine {

template <class T>
class Class;  // class.h: what scripts and stored templates may know of a T

// Something that can end while others still point at it. Its owner ends it first and frees it later, so that code
// running inside it returns safely. Objects and everything that refers to them belong to the main thread.
class Object {
 public:
  Object() = default;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object() {
    end();
    if (life_) life_->drop();
  }

  // From here on every Ref to this object reads empty.
  void end() {
    ended_ = true;
    if (life_) life_->reachable = false;
  }
  bool ended() const { return ended_; }
  bool referred() const { return life_ && life_->holders > 1; }  // whether there is any Ref to it

  // One more holder of a `Shared` object (shared.h). Empty for an object that has a single owner.
  std::shared_ptr<Object> keep() { return shared_ ? keepShared() : nullptr; }

 protected:
  // Lets an ended object be reached again while its last calls run.
  void setReachable(bool reachable) {
    if (life_) life_->reachable = reachable;
    ended_ = !reachable;
  }

 private:
  template <class T>
  friend class Ref;
  friend class Shared;

  // Outlives its object for as long as somebody refers to it. Made for the first Ref: most objects never need one.
  struct Life {
    bool reachable;
    uint32_t holders;
    void drop() {
      if (--holders == 0) delete this;
    }
  };
  Life* life() {
    if (!life_) life_ = new Life{!ended_ && !gone_, 1};
    return life_;
  }
  std::shared_ptr<Object> keepShared();

  Life* life_ = nullptr;
  bool ended_ = false;
  bool shared_ = false;
  bool gone_ = false;
};

[[noreturn]] void refuseEmptyRef(const std::type_info& pointer);

// Points at an object without owning it, and reads empty once the object has ended. Using an empty Ref throws.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : object_(object) { hold(object ? static_cast<Object*>(object)->life() : nullptr); }
  Ref(const Ref& other) : object_(other.object_) { hold(other.life_); }
  Ref(Ref&& other) noexcept
      : life_(std::exchange(other.life_, nullptr)), object_(std::exchange(other.object_, nullptr)) {}
  template <class U>
  requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : object_(other.object_) { hold(other.life_); }
  Ref& operator=(Ref other) noexcept {
    std::swap(life_, other.life_);
    std::swap(object_, other.object_);
    return *this;
  }
  ~Ref() {
    if (life_) life_->drop();
  }

  T* get() const { return life_ && life_->reachable ? object_ : nullptr; }
  T* operator->() const {
    if (!*this) refuseEmptyRef(typeid(T*));
    return object_;
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return life_ && life_->reachable; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }

  bool given() const { return life_; }                                // also when the object has ended
  bool same(const Ref& other) const { return life_ == other.life_; }  // also when it has ended
  const void* identity() const { return life_; }  // no later object has the same while this Ref exists

 private:
  template <class U>
  friend class Ref;
  void hold(Object::Life* life) {
    life_ = life;
    if (life) ++life->holders;
  }
  Object::Life* life_ = nullptr;
  T* object_ = nullptr;
};

}  // namespace engine
