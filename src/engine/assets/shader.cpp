#include "engine/assets/shader.h"

#include "engine/class.h"

namespace engine {

void describe(Class<Shader> c) { c.base<Asset>(); }

}  // namespace engine
