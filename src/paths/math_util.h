#pragma once
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec2.hpp>

namespace client {

// Angles, distances and bits. A point is (x, z) on the ground; a positive angle turns from x toward z.
namespace MathUtil {

constexpr double ONE_RADIANS = 57.29577951308232;     // degrees of one radian
constexpr double RADIANS_ONE = 0.017453292519943295;  // radians of one degree
constexpr double PRECISION = 1e-05;

inline double getAngle(double radians) { return radians * ONE_RADIANS; }

inline double getRadiansByPoint(glm::vec2 from, glm::vec2 to) {
  return std::atan2(double(to.y) - from.y, double(to.x) - from.x);
}
inline float getDirectionByPoint(glm::vec2 from, glm::vec2 to) { return float(getAngle(getRadiansByPoint(from, to))); }
inline float getDirectionByPoint(glm::vec2 vector) { return getDirectionByPoint({0, 0}, vector); }

inline double getDistanceByTwoPoint(glm::vec2 a, glm::vec2 b) {
  return std::hypot(double(b.x) - a.x, double(b.y) - a.y);
}

inline glm::vec2 getRotate(glm::vec2 vector, double degrees) {
  const float radians = float(degrees * RADIANS_ONE);
  const float cosine = std::cos(radians), sine = std::sin(radians);
  return {vector.x * cosine - vector.y * sine, vector.x * sine + vector.y * cosine};
}

inline bool isFinite(glm::vec2 point) { return std::isfinite(point.x) && std::isfinite(point.y); }

// Points that walking cannot tell apart.
inline bool samePoint(glm::vec2 a, glm::vec2 b) {
  const glm::vec2 between = a - b;
  return glm::dot(between, between) < 9.99999944e-11f;
}
// Of length 1, or 0 where there is hardly a direction.
inline glm::vec2 unitVector(glm::vec2 vector) {
  const float length = glm::length(vector);
  return length > 1e-05f ? vector / length : glm::vec2(0);
}

inline int GetBit(int bits, int index) { return bits >> (index & 31) & 1; }
inline int ReverseBit(int bits, int index) { return int(unsigned(bits) ^ 1u << (index & 31)); }
inline int SetBit(int bits, int index, int value) {
  return GetBit(bits, index) == (value == 1) ? bits : ReverseBit(bits, index);
}

}  // namespace MathUtil
}  // namespace client
