#pragma once
#include "engine/values/json.h"
#include "engine/values/value.h"

namespace engine {

template <>
struct Conversion<Json> {
  static Value to(const Json& json);
};

}  // namespace engine
