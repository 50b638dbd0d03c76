#pragma once
#include "engine/objects/object.h"

namespace client {

class LuaUtil;

// The functions of LuaUtil for the camera and the scene. Those that need the world do nothing outside it.
void describeWorldServices(Class<LuaUtil> c);

}  // namespace client
