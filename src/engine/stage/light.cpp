/*
 * Makes the light's settings reachable by name for templates and scripts, in addition to what the
 * description of `Component` offers.
 */
#include "engine/stage/light.h"

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {

void describe(Class<Light> c) {
  c.base<Component>()
      .field<&Light::type>("type")
      .field<&Light::color>("color")
      .field<&Light::intensity>("intensity")
      .field<&Light::range>("range")
      .field<&Light::spotAngle>("spotAngle")
      .field<&Light::shadows>("shadows")
      .field<&Light::cullingMask>("cullingMask");
}

}  // namespace engine
