#pragma once
#include <string>

#include "engine/values/json.h"

namespace client {

// The table of companions.
struct BeautyUtil {
  static Json getConfig();
  static Json getInfoConfig();
  static std::string getSrcById(int kind);  // the name of the companion's model, or empty
};

}  // namespace client
