#pragma once
#include "engine/log.h"

namespace engine {

// The scripts' own logger.
class ScriptLog : public Log, public OneOfAKind {};
void describe(Class<ScriptLog> c);

}  // namespace engine
