#include "world/world_classes.h"

#include "engine/classes/classes.h"

namespace client {

void addWorldClasses() {}

}  // namespace client
