#pragma once
#include <string_view>

namespace engine {

// Whether a path that tables, lists or scripts gave stays below the folder that it is to be joined to. One "/" at its
// start is allowed, as joining drops it.
bool isInnerPath(std::string_view path);

}  // namespace engine
