#pragma once
#include "engine/objects/object.h"

namespace client {

class LuaUtil;

// What the scripts ask of the camera and the scene. Outside the world, what needs it does nothing.
void describeWorldServices(Class<LuaUtil> c);

}  // namespace client
