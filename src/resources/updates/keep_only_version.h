#pragma once
#include <cstdint>
#include <string>

namespace client {

// Removes what is left of a file, whole or in part, when it belongs to another version than the one that is wanted now.
void keepOnlyVersion(const std::string& file, int64_t version);

}  // namespace client
