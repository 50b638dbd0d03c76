/*
 * Describes the component to the class system with its base alone.
 */
#include "core/application/key_borad.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<KeyBorad> c) { c.base<Component>(); }

}  // namespace client
