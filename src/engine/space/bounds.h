/*
 * Grows a box point by point. It begins inside out, so the first point becomes both corners, and
 * the getters hide that state.
 */
#pragma once
#include <glm/common.hpp>
#include <glm/vec3.hpp>
#include <limits>

namespace engine {

// The smallest box around some points. Without any point its size is 0, around (0, 0, 0).
class Bounds {
 public:
  Bounds() = default;
  // Expects `min` not above `max`; a larger x in `min` makes the box count as empty.
  Bounds(glm::vec3 min, glm::vec3 max) : min_(min), max_(max) {}

  void add(glm::vec3 point) {
    min_ = glm::min(min_, point);
    max_ = glm::max(max_, point);
  }
  void add(const Bounds& other) {
    // The inverted corners of an empty box would stretch this one to the limits of float.
    if (other.empty()) return;
    add(other.min_);
    add(other.max_);
  }

  // One axis is enough, as `add` sets all three together.
  bool empty() const { return min_.x > max_.x; }
  glm::vec3 min() const { return empty() ? glm::vec3(0) : min_; }
  glm::vec3 max() const { return empty() ? glm::vec3(0) : max_; }
  glm::vec3 center() const { return (min() + max()) * 0.5f; }
  glm::vec3 size() const { return max() - min(); }
  // Compares what the getters show, so an empty box equals one that holds only (0, 0, 0).
  friend bool operator==(const Bounds& a, const Bounds& b) { return a.min() == b.min() && a.max() == b.max(); }

 private:
  static constexpr float far = std::numeric_limits<float>::max();
  glm::vec3 min_{far}, max_{-far};
};

}  // namespace engine
