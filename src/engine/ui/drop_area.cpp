#include "engine/ui/drop_area.h"

#include "engine/class.h"
#include "engine/node.h"

namespace engine {

void describe(Class<DropArea> c) { c.base<Component>().field<&DropArea::target>("target"); }

}  // namespace engine
