#pragma once
#include <string>

namespace client {

// Where the own player, the camera and the scene stand, for somebody who looks for a fault. What can't be read ends the
// text with the reason.
std::string stateDump();

}  // namespace client
