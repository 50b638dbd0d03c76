#pragma once
#include <cstdint>
#include <glm/vec3.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/values/json.h"

namespace client {

// Single values of a tree by dotted path, like "detail.0.use_cond.radius": the parts are keys of maps and positions in
// lists, from 0. What is missing reads as null or 0. Throws std::invalid_argument for a position that a list doesn't
// have and for a value that isn't of the wanted kind.
struct JsonUtil {
  static Json getMiniObject(const Json& tree, std::string_view path);
  static Json getMiniValue(const Json& value, std::string_view part);
  static std::optional<std::string> getString(const Json& tree, std::string_view path);
  static int32_t getInt(const Json& tree, std::string_view path);
  static int64_t getInt64(const Json& tree, std::string_view path);
  static float getFloat(const Json& tree, std::string_view path);
  static glm::vec3 getVector3(const Json& tree, std::string_view path);
};

}  // namespace client
