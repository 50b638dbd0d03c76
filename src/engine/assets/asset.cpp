#include "engine/assets/asset.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<Asset> c) { c.property<&Asset::name>("name"); }

}  // namespace engine
