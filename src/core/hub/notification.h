#pragma once
#include <string>

#include "engine/values/value.h"

namespace client {

struct Notification {
  std::string name;
  Value body;
  std::string type;
};

}  // namespace client
