/*
 * Gives scripts each resource type under its name, numbered by its index: "Audio" becomes 1.
 */
#include "core/environment/resource_type.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<ResourceType> c) {
  for (int type = 0; type < int(std::size(resourceTypeNames)); ++type) c.constant(resourceTypeNames[type], type);
  c.classMethod<[](int type) { return type; }>("IntToEnum");
}

}  // namespace client
