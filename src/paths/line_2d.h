#pragma once
#include "paths/math_util.h"

namespace client {

enum class PointClassification { ON_LINE, LEFT_SIDE, RIGHT_SIDE };

// A directed line on the ground, from A to B.
struct Line2D {
  // Points count as on the line up to this generous tolerance. It decides how closely paths pass corners.
  static constexpr float EPSILON = 1.1f;

  glm::vec2 pointA, pointB;

  PointClassification ClassifyPoint(glm::vec2 point) const {
    const float side = CrossProduct(pointB - pointA, point - pointA);
    if (side > EPSILON) return PointClassification::RIGHT_SIDE;
    return side < -EPSILON ? PointClassification::LEFT_SIDE : PointClassification::ON_LINE;
  }
  // Positive on the right side; 0 for a short line.
  float SignedDistance(glm::vec2 point) const {
    const float length = glm::distance(pointA, pointB);
    return length <= EPSILON ? 0 : CrossProduct(pointB - pointA, point - pointA) / length;
  }
  bool Equals(const Line2D& other) const {  // in either direction
    using MathUtil::samePoint;
    return (samePoint(pointA, other.pointA) && samePoint(pointB, other.pointB)) ||
           (samePoint(pointA, other.pointB) && samePoint(pointB, other.pointA));
  }
  static float CrossProduct(glm::vec2 a, glm::vec2 b) { return a.x * b.y - a.y * b.x; }
};

}  // namespace client
