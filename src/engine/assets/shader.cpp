/*
 * Describes shaders for the scripts, with `supported` as a read-only property.
 */
#include "engine/assets/shader.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<Shader> c) { c.base<Asset>().property<&Shader::supported>("supported"); }

}  // namespace engine
