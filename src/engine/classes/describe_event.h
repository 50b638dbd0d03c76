#pragma once
#include <cctype>
#include <string>

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {

// Describes a member that is a `Callbacks`. Scripts replace all its handlers by `toggle.onChange = f`, and leave the
// others alone with `toggle:addOnChange(f)` and `toggle:removeOnChange(f)`.
template <auto event, class T>
void describeEvent(Class<T>& c, std::string name) {
  using Handler = typename std::remove_reference_t<decltype(std::declval<T&>().*event)>::One;
  c.template field<event>(name.c_str());
  name.front() = char(std::toupper(name.front()));
  c.template method<[](T& self, Handler handler) { self.*event += handler; }>(("add" + name).c_str());
  c.template method<[](T& self, Handler handler) { self.*event -= handler; }>(("remove" + name).c_str());
}

}  // namespace engine
