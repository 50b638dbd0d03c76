/*
 * Registers the text table and wraps its lookup in a lambda taking a key.
 */
#include "engine/ui/texts/localization.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<Localization> c) {
  c.field<&Localization::texts>("texts").method<[](Localization& all, const std::string& key) { return all.Get(key); }>(
      "Get");
}

}  // namespace engine
