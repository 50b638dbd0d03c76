#pragma once
#include <glm/vec2.hpp>

namespace engine {

// A rectangle from its lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  bool contains(glm::vec2 point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
  }
  bool overlaps(const Rect& other) const {
    return other.x < x + width && x < other.x + other.width && other.y < y + height && y < other.y + other.height;
  }
  friend bool operator==(const Rect&, const Rect&) = default;
};

}  // namespace engine
