#pragma once
#include "engine/json.h"
#include "engine/value.h"

namespace engine {

template <>
struct Conversion<Json> {
  static Value to(const Json& json);
};

}  // namespace engine
