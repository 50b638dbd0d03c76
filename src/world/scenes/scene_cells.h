#pragma once
#include <glm/vec3.hpp>
#include <optional>

#include "engine/values/json.h"

namespace client {

// These functions read the rows that place something in a scene. They throw for a cell that they can't read.
float neededNumber(const Json& row, const char* key);
int64_t neededId(const Json& cell);
float numberOr(const Json& row, const char* key, float otherwise);
glm::vec3 neededTriple(const Json& row, const char* key);  // "x,y,z"
glm::vec3 rotationIn(const Json& row);                     // zero when the row has no "rotation"
bool isTriple(const Json& cell);

}  // namespace client
