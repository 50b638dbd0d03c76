#include "engine/objects/object.h"

#include <stdexcept>

#include "engine/objects/class_name.h"
#include "engine/objects/shared.h"

namespace engine {

std::shared_ptr<Object> Object::keepShared() { return static_cast<Shared*>(this)->weak_from_this().lock(); }

void refuseEmptyRef(const std::type_info& pointer) {
  std::string name = className(pointer);
  name.pop_back();  // the "*"
  throw std::logic_error("there is no " + name + " here: it has ended, or was never set");
}

}  // namespace engine
