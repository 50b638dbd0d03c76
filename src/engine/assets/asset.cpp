#include "engine/assets/asset.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<Asset> c) {
  c.property<[](const Asset& asset) { return asset.name; }>("name");
}

}  // namespace engine
