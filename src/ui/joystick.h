#pragma once
#include <glm/vec2.hpp>

namespace client {

// The stick on the screen that moves the player.
struct Joystick {
  glm::vec2 position{0, 0};  // where it points, up to 1; zero when released
  bool isLocation = false;   // a finger holds it
};

}  // namespace client
