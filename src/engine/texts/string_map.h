#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace engine {

struct StringHash : std::hash<std::string_view> {
  using is_transparent = void;
};

// Finds a key without making a string of it.
template <class T>
using StringMap = std::unordered_map<std::string, T, StringHash, std::equal_to<>>;

}  // namespace engine
