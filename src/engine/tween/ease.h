#pragma once

namespace engine {

// How a change gathers and loses speed: `in` begins slowly, `out` ends slowly, `back` goes a little too far.
enum class Ease {
  linear,
  inSine,
  outSine,
  inOutSine,
  inQuad,
  outQuad,
  inOutQuad,
  inCubic,
  outCubic,
  inOutCubic,
  inExpo,
  outExpo,
  inOutExpo,
  inBack,
  outBack,
  inOutBack,
  inElastic,
  outElastic,
  inOutElastic,
  inBounce,
  outBounce,
  inOutBounce,
};

// The part of the way that is done after a part of the time, both from 0 to 1.
float eased(Ease ease, float part);

}  // namespace engine
