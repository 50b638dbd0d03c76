#include "actors/living/speed.h"

#include "actors/living/animal_player.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "paths/math_util.h"

namespace client {

void Speed::setTimeSpeed(double spd) {
  if (!(spd >= 0 && std::isfinite(spd))) return logError("An actor can't walk at a speed of {}", spd);
  speed = spd * 3.5;
  updateSpeed();
}

void Speed::setPoint(glm::vec2 start, glm::vec2 end) {
  startPoint_ = start;
  endPoint_ = end;
  updateSpeed();
}

// At every tick of every walker, so without angles.
void Speed::updateSpeed() {
  const glm::dvec2 way = glm::dvec2(endPoint_) - glm::dvec2(startPoint_);
  const double length = glm::length(way);
  const glm::dvec2 velocity = (length > 0 ? way / length : glm::dvec2(1, 0)) * (speed * animal_.speedFactor());
  xSpeed = velocity.x;
  ySpeed = velocity.y;
}

double Speed::radians() const { return MathUtil::getRadiansByPoint(startPoint_, endPoint_); }
float Speed::direction() const { return MathUtil::getDirectionByPoint(startPoint_, endPoint_); }

void describe(Class<Speed> c) {
  c.field<&Speed::speed>("speed")
      .field<&Speed::xSpeed>("xSpeed")
      .field<&Speed::ySpeed>("ySpeed")
      .property<&Speed::radians>("radians")
      .property<&Speed::direction>("direction")
      .property<&Speed::endPoint>("endPoint");
}

}  // namespace client
