#pragma once
#include <glm/vec2.hpp>

#include "engine/objects/object.h"

namespace client {

class AnimalPlayer;

// The velocity of an actor on the leg that it walks, in world units per second.
class Speed : public Object {
 public:
  explicit Speed(const AnimalPlayer& animal) : animal_(animal) {}

  void setTimeSpeed(double spd);  // a speed as records have it
  void setPoint(glm::vec2 start, glm::vec2 end);
  void update(glm::vec2 start) { setPoint(start, endPoint_); }
  void updateSpeed();  // works the velocity out anew

  double radians() const;
  float direction() const;  // the same in degrees
  glm::vec2 endPoint() const { return endPoint_; }

  double speed = 5;               // without the mount …
  double xSpeed = 0, ySpeed = 0;  // … and with it

 private:
  const AnimalPlayer& animal_;
  glm::vec2 startPoint_{0}, endPoint_{0};
};

void describe(Class<Speed> c);

}  // namespace client
