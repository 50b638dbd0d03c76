#include "actors/model/rotate.h"

#include <cmath>

#include "engine/classes/class.h"
#include "engine/frame/time.h"
#include "engine/scenes/node.h"

namespace client {

void Rotate::onStart() { angle = node().worldAngles(); }

void Rotate::onFrame() {
  constexpr float degreesPerSecond = 100;
  angle.y = std::fmod(angle.y + degreesPerSecond * the<Time>().delta, 360.0f);
  node().setWorldAngles(angle);
}

void describe(Class<Rotate> c) { c.base<Component>().field<&Rotate::angle>("angle"); }

}  // namespace client
