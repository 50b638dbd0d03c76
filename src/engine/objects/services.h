#pragma once
#include <cstddef>
#include <memory>
#include <vector>

namespace engine {

// Everything of which a running client has exactly one: made at first use, ended in reverse order. A service that needs
// others to end has a `beforeEnd()`, called while all of them still exist. A test makes its own Services and starts
// clean.
class Services {
 public:
  Services();
  ~Services();
  Services(const Services&) = delete;
  Services& operator=(const Services&) = delete;

  template <class T>
  static T& get() {
    const size_t type = numberOf<T>();
    auto& byType = current_->byType_;
    if (type < byType.size() && byType[type]) return *static_cast<T*>(byType[type]);
    current_->refuseWhenEnding();
    auto service = std::make_shared<T>();  // may ask for others, which then end after it
    void (*beforeEnd)(void*) = nullptr;
    if constexpr (requires { service->beforeEnd(); }) beforeEnd = [](void* it) { static_cast<T*>(it)->beforeEnd(); };
    current_->keep(type, service, beforeEnd);
    return *service;
  }
  // Whether this service has been made. Whoever ends asks this first, so as not to make a service only to take leave of
  // it.
  template <class T>
  static bool has() {
    return current_ && numberOf<T>() < current_->byType_.size() && current_->byType_[numberOf<T>()];
  }

 private:
  template <class T>
  static size_t numberOf() {
    static const size_t number = types_++;
    return number;
  }
  struct Made {
    size_t type;
    std::shared_ptr<void> service;
    void (*beforeEnd)(void*);
  };
  void refuseWhenEnding() const;
  void keep(size_t type, std::shared_ptr<void> service, void (*beforeEnd)(void*));

  std::vector<void*> byType_;
  std::vector<Made> made_;
  bool ending_ = false;
  Services* outer_;  // the services that were current before these, and are again after them
  static inline Services* current_ = nullptr;
  static inline size_t types_ = 0;
};

// The base of a class that scripts know without objects: they reach the members of the<T>() through the class itself.
struct OneOfAKind {};

// The running client's one T.
template <class T>
T& the() {
  return Services::get<T>();
}

}  // namespace engine
