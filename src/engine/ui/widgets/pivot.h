#pragma once
#include <glm/vec2.hpp>

namespace engine {

// The point of a rectangle that lies on its node.
enum class Pivot { topLeft, top, topRight, left, center, right, bottomLeft, bottom, bottomRight };

// From (0, 0), the lower left corner, to (1, 1), the upper right one.
constexpr glm::vec2 placeOf(Pivot pivot) { return {int(pivot) % 3 * 0.5f, 1 - int(pivot) / 3 * 0.5f}; }

}  // namespace engine
