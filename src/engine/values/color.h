#pragma once
#include <cstdint>

namespace engine {

// Red, green, blue and opacity, each from 0 to 1.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  static constexpr Color ofBytes(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) {
    return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
  }
  friend bool operator==(const Color&, const Color&) = default;
};

inline constexpr Color white{1, 1, 1, 1};
inline constexpr Color black{0, 0, 0, 1};

inline Color mix(const Color& from, const Color& to, float part) {
  float rest = 1 - part;
  return {from.r * rest + to.r * part, from.g * rest + to.g * part, from.b * rest + to.b * part,
          from.a * rest + to.a * part};
}

}  // namespace engine
