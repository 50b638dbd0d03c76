#pragma once
#include "engine/classes/class.h"

namespace engine {

// What scripts can ask about widgets, apart from the widgets themselves.
struct UiTools {};

void describe(Class<UiTools> c);

}  // namespace engine
