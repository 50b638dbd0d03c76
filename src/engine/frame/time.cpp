#include "engine/frame/time.h"

#include <stdexcept>

#include "engine/classes/class.h"

namespace engine {

void Time::setScale(float factor) {
  if (!(factor >= 0 && factor <= greatestScale)) throw std::invalid_argument("the time's scale goes from 0 to 100");
  scale = factor;
}

void Time::setFixedStep(float seconds) {
  if (!(seconds >= 1e-6f && seconds <= 10)) throw std::invalid_argument("a fixed step takes 0.000001 to 10 seconds");
  fixedStep = seconds;
}

void describe(Class<Time> c) {
  c.property<&Time::game>("game")
      .property<&Time::delta>("delta")
      .property<&Time::scale, &Time::setScale>("scale")
      .property<&Time::fixedStep, &Time::setFixedStep>("fixedStep")
      .property<&Time::frame>("frame");
}

}  // namespace engine
