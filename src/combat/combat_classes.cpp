#include "combat/combat_classes.h"

#include "engine/classes/classes.h"

namespace client {

void addCombatClasses() {}

}  // namespace client
