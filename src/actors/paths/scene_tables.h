#pragma once
#include <string_view>

#include "engine/callback.h"
#include "engine/json.h"

namespace client {
using namespace engine;

// Where maps look up what belongs to a scene. Whoever reads the configuration tables sets it.
struct SceneTables {
  Callback<Json(std::string_view name)> table;  // a whole one; null when there is none
};

}  // namespace client
