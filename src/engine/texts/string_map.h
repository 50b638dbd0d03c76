#pragma once
#include <functional>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "engine/texts/text_hash.h"

namespace engine {

// They find a key without making a string of it.
template <class T>
using StringMap = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;
using StringSet = std::unordered_set<std::string, TextHash, std::equal_to<>>;

}  // namespace engine
