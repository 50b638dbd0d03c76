#pragma once
#include <string>

namespace client {

// The state of the own player, the camera and the scene, for somebody who looks for a fault. If something can't be
// read, the text ends there with the reason.
std::string stateDump();

}  // namespace client
