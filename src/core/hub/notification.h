#pragma once
#include <string>

#include "engine/values/value.h"

namespace client {
using namespace engine;

struct Notification {
  std::string name;
  Value body;
  std::string type;
};

}  // namespace client
