#include "engine/ui/lists/drop_area.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"

namespace engine {

void describe(Class<DropArea> c) { c.base<Component>().field<&DropArea::target>("target"); }

}  // namespace engine
