#pragma once
#include "engine/object.h"

namespace engine {

// A function of the scripts that client code holds. It ends with the scripts that it belongs to.
class ScriptFunction : public Object {};

}  // namespace engine
