#include "engine/objects/services.h"

#include <stdexcept>
#include <utility>

namespace engine {

Services::Services() : outer_(std::exchange(current_, this)) {}

Services::~Services() {
  for (size_t i = made_.size(); i-- > 0;) {
    if (made_[i].beforeEnd) made_[i].beforeEnd(made_[i].service.get());
  }
  ending_ = true;
  while (!made_.empty()) {
    Made last = std::move(made_.back());
    made_.pop_back();
    last.service.reset();  // may still ask for itself and for those made before it
    byType_[last.type] = nullptr;
  }
  current_ = outer_;
}

void Services::refuseWhenEnding() const {
  if (ending_) throw std::logic_error("asked for a service after its end");
}

void Services::keep(size_t type, std::shared_ptr<void> service, void (*beforeEnd)(void*)) {
  if (type >= byType_.size()) byType_.resize(type + 1);
  byType_[type] = service.get();
  made_.push_back({type, std::move(service), beforeEnd});
}

}  // namespace engine
