#include "core/scripts/ui_ref_root.h"

#include "engine/class.h"

namespace client {

void describe(Class<UIRefRoot> c) { c.base<Component>().field<&UIRefRoot::Objects>("Objects"); }

}  // namespace client
