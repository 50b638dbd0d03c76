#include "engine/assets/shader.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<Shader> c) {
  c.base<Asset>().property<[](const Shader& shader) { return shader.supported; }>("supported");
}

}  // namespace engine
