#pragma once
#include <memory>

#include "engine/classes/class.h"

namespace client {

// Describes a record inside another that client code relies on: where a script takes it away, an empty one follows.
template <auto member, class Owner>
void describeNested(Class<Owner>& c, const char* name) {
  using Pointer = std::remove_reference_t<decltype(std::declval<Owner&>().*member)>;
  constexpr auto get = +[](Owner& owner) { return owner.*member; };
  constexpr auto set = +[](Owner& owner, Pointer record) {
    owner.*member = record ? std::move(record) : std::make_shared<typename Pointer::element_type>();
  };
  c.template property<get, set>(name);
}

}  // namespace client
