#pragma once
#include <memory>

#include "engine/classes/class.h"

namespace client {

template <auto member>
struct NestedRecord;

// A record inside another, on which client code relies: when a script sets it to nil, an empty record takes its place.
template <class Owner, class Inner, std::shared_ptr<Inner> Owner::*member>
struct NestedRecord<member> {
  static void set(Owner& owner, std::shared_ptr<Inner> record) {
    owner.*member = record ? std::move(record) : std::make_shared<Inner>();
  }
  static void describe(Class<Owner>& c, const char* name) { c.template property<member, &set>(name); }
};

}  // namespace client
