#pragma once
#include <glm/vec3.hpp>
#include <optional>

#include "engine/values/json.h"

namespace client {

// Values in the rows that place something in a scene. Each throws, with the key, on what it can't read.
float neededNumber(const Json& row, const char* key);
int64_t neededId(const Json& cell);
float numberOr(const Json& row, const char* key, float otherwise);
glm::vec3 neededTriple(const Json& row, const char* key);  // "x,y,z"
glm::vec3 rotationIn(const Json& row);                     // zero when it has no "rotation"
bool isTriple(const Json& cell);

}  // namespace client
