#pragma once
#include "engine/object.h"

namespace engine {

// A table of the scripts that client code holds. It ends with the scripts that it belongs to.
class ScriptTable : public Object {};

}  // namespace engine
