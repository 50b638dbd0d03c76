/*
 * Registers scene effects and exits for scripts, and reads a jump's landing places from whatever
 * scripts stored.
 */
#include "records/things/sc_data.h"

#include "engine/classes/class.h"
#include "engine/values/json_value.h"

namespace client {

// A value that can't be read as Json gives a null Json.
Json ScData::landings() const { return endPos.to<Json>().value_or(Json()); }

void describe(Class<ScData> c) {
  c.base<ThingData>()
      .constructor<>()
      .field<&ScData::endPos>("endPos")
      .field<&ScData::height>("height")
      .field<&ScData::radius>("radius")
      .field<&ScData::particleScale>("particleScale")
      .field<&ScData::jumpStep>("jumpStep");
}

void describe(Class<ExitData> c) {
  // ThingData uses the name "sceneId" for its own scene; for an exit it is bound to the target.
  c.base<ScData>().constructor<>().field<&ExitData::targetSceneId>("sceneId").field<&ExitData::distance>("distance");
}

}  // namespace client
