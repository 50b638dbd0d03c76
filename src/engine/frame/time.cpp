#include "engine/frame/time.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<Time> c) {
  c.field<&Time::game>("game")
      .field<&Time::delta>("delta")
      .field<&Time::scale>("scale")
      .field<&Time::fixedStep>("fixedStep")
      .field<&Time::frame>("frame");
}

}  // namespace engine
