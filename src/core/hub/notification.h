#pragma once
#include <string>

#include "engine/value.h"

namespace client {
using namespace engine;

struct Notification {
  std::string name;
  Value body;
  std::string type;
};

}  // namespace client
