#pragma once
#include <string>
#include <typeinfo>

namespace engine {

// The name of a class as its source says it, without namespaces: for the log.
std::string className(const std::type_info& type);

template <class T>
std::string className(const T& object) {
  return className(typeid(object));
}

}  // namespace engine
