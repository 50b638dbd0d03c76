#include "engine/tween/ease.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float pi = std::numbers::pi_v<float>;

// The slow beginnings. The other forms follow from them.
float sine(float t) { return 1 - std::cos(t * pi / 2); }
float quad(float t) { return t * t; }
float cubic(float t) { return t * t * t; }
float expo(float t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); }
float back(float t) { return t * t * (2.70158f * t - 1.70158f); }
float elastic(float t) {
  return t <= 0 || t >= 1 ? t : -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
}
float bounce(float t) {
  // From the last small bounce to the first fall.
  t = 1 - t;
  constexpr float steep = 7.5625f;
  struct {
    float end, middle, height;
  } constexpr bounces[] = {{1 / 2.75f, 0, 0},
                           {2 / 2.75f, 1.5f / 2.75f, 0.75f},
                           {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f},
                           {2, 2.625f / 2.75f, 0.984375f}};
  for (auto& each : bounces) {
    if (t < each.end) return 1 - (steep * (t - each.middle) * (t - each.middle) + each.height);
  }
  return 0;
}

using Curve = float (*)(float);
constexpr Curve curves[] = {sine, quad, cubic, expo, back, elastic, bounce};

}  // namespace

float eased(Ease ease, float part) {
  if (ease == Ease::linear) return part;
  int number = int(ease) - 1;
  Curve curve = curves[number / 3];
  if (number % 3 == 0) return curve(part);
  if (number % 3 == 1) return 1 - curve(1 - part);
  return part < 0.5f ? curve(part * 2) / 2 : 1 - curve(2 - part * 2) / 2;
}

}  // namespace engine
